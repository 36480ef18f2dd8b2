import { type RefObject, useEffect, useRef } from "react";

/** False once the component was removed or hidden. For answers that arrive late: an error is then shown as a toast. */
export function useIsOnScreen(): Readonly<RefObject<boolean>> {
  const isOnScreen = useRef(false);
  useEffect(() => {
    isOnScreen.current = true;
    return () => {
      isOnScreen.current = false;
    };
  }, []);
  return isOnScreen;
}
