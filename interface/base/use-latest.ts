import { type RefObject, useLayoutEffect, useRef } from "react";

/** A ref with the value of the latest render, for callbacks that never change. */
export function useLatest<Value>(value: Value): Readonly<RefObject<Value>> {
  const latest = useRef(value);
  useLayoutEffect(() => {
    latest.current = value;
  });
  return latest;
}
