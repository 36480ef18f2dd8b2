import { type RefObject, useLayoutEffect, useState } from "react";

/** A name for a field that stands without a label; one that has a label keeps it. */
export function useFallbackLabel(
  inputRef: Readonly<RefObject<HTMLInputElement | null>>,
  own: string | undefined,
  fallback: string,
): string | undefined {
  const [labelled, setLabelled] = useState(false);
  useLayoutEffect(() => setLabelled(Boolean(inputRef.current?.labels?.length)), [inputRef]);
  return own ?? (labelled ? undefined : fallback);
}
