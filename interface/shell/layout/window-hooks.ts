import { useEffect } from "react";
import { useLocation } from "react-router";
import { toLastOpenedRoute, writeLastOpenedRoute } from "../../app/launch-path";
import { isEditableFocusTarget } from "../../app/shortcut-targets";

const SUSPEND_WINDOW_DRAG_CLASS = "suspend-window-drag";

export function usePersistLastOpenedRoute(): void {
  const { pathname, search } = useLocation();
  useEffect(() => writeLastOpenedRoute(toLastOpenedRoute(pathname, search)), [pathname, search]);
}

/** A press on a drag region never reaches the page, so it could neither leave a field nor select in it. */
export function useSuspendWindowDragWhileEditing(): void {
  useEffect(() => {
    const { classList } = document.documentElement;
    const follow = () => classList.toggle(SUSPEND_WINDOW_DRAG_CLASS, isEditableFocusTarget(document.activeElement));
    document.addEventListener("focusin", follow);
    document.addEventListener("focusout", follow);
    return () => {
      document.removeEventListener("focusin", follow);
      document.removeEventListener("focusout", follow);
      classList.remove(SUSPEND_WINDOW_DRAG_CLASS);
    };
  }, []);
}
