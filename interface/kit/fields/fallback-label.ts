import { type RefObject, useLayoutEffect, useState } from "react";

/** Gives a field without a label a name for screen readers. */
export function useFallbackLabel(
  inputRef: Readonly<RefObject<HTMLInputElement | null>>,
  own: string | undefined,
  fallback: string,
): string | undefined {
  const [labelled, setLabelled] = useState(false);
  useLayoutEffect(() => setLabelled(Boolean(inputRef.current?.labels?.length)), [inputRef]);
  return own ?? (labelled ? undefined : fallback);
}
