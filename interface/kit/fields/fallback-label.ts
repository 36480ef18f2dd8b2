import { type RefObject, useLayoutEffect, useState } from "react";

interface FieldName {
  /** The `aria-label` for a field that has no label on screen. */
  label: string | undefined;
  /** What screen readers call the field, whichever label it has. */
  name: string;
}

/** Gives a field without a label a name for screen readers. */
export function useFallbackLabel(
  inputRef: Readonly<RefObject<HTMLInputElement | null>>,
  own: string | undefined,
  fallback: string,
): FieldName {
  const [shown, setShown] = useState<string | null>(null);
  useLayoutEffect(() => setShown(inputRef.current?.labels?.[0]?.textContent ?? null), [inputRef]);
  return { label: own ?? (shown === null ? fallback : undefined), name: own ?? shown ?? fallback };
}
