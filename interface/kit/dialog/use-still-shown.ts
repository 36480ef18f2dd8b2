import { useEffect, useRef } from "react";

/** Returns a function that tells whether the dialog is still open, to decide where to show the result of a request. */
export function useStillShown(open = true): () => boolean {
  const isShown = useRef(false);
  useEffect(() => {
    isShown.current = open;
    return () => {
      isShown.current = false;
    };
  }, [open]);
  return () => isShown.current;
}
