import { type RefObject, useLayoutEffect, useRef } from "react";

/** What the last render was given, for callbacks that keep their identity. */
export function useLatest<Value>(value: Value): Readonly<RefObject<Value>> {
  const latest = useRef(value);
  useLayoutEffect(() => {
    latest.current = value;
  });
  return latest;
}
