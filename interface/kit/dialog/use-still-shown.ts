import { useEffect, useRef } from "react";

/** Answers whether a dialog is still there to tell how something ended that was begun in it. */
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
