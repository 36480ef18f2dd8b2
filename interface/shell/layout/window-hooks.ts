import { useEffect, useRef } from "react";
import { useLocation } from "react-router";
import { toLastOpenedRoute, writeLastOpenedRoute } from "../../app/launch-path";
import { isEditableFocusTarget } from "../../base/shortcut-targets";

const SUSPEND_WINDOW_DRAG_CLASS = "suspend-window-drag";
const CURRENT_ROW = '.sidebar [aria-current="page"]';

export function usePersistLastOpenedRoute(): void {
  const { pathname, search } = useLocation();
  useEffect(() => writeLastOpenedRoute(toLastOpenedRoute(pathname, search)), [pathname, search]);
}

/** A page that was reached by a link or the history may have its row below the sidebar's edge. */
export function useCurrentRowInSight(): void {
  const location = useLocation();
  const shown = useRef<Element | null>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: any change of address may change the row
  useEffect(() => {
    const row = document.querySelector(CURRENT_ROW);
    if (row !== shown.current) {
      shown.current = row;
      const list = row?.closest(".sidebar__nav");
      if (row && list) {
        // Not by `scrollIntoView`, after which the first Tab would go on from that row.
        const [{ top, bottom, height }, edge] = [row.getBoundingClientRect(), list.getBoundingClientRect()];
        if (top < edge.top || bottom > edge.bottom) {
          list.scrollTop += top - edge.top - (edge.height - height) / 2;
        }
      }
    }
  }, [location]);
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

/**
 * What leads to another page often goes with the old one: a menu, a link in the page, the whole navigation.
 * The keyboard then goes on at the new navigation's current row if it came from that side, and else in the page.
 */
export function useFocusAfterPageChange(page: string, pageAreaId: string): void {
  const cameFrom = useRef<"navigation" | "elsewhere" | null>(null);
  useEffect(() => {
    const note = ({ target }: Event) => {
      cameFrom.current = target instanceof Element && target.closest(".sidebar") ? "navigation" : "elsewhere";
    };
    document.addEventListener("focusin", note);
    return () => document.removeEventListener("focusin", note);
  }, []);

  // biome-ignore lint/correctness/useExhaustiveDependencies: it is the change of page that counts
  useEffect(() => {
    const focused = document.activeElement;
    if (cameFrom.current && (focused === document.body || focused?.closest("[inert], [hidden]"))) {
      const row = cameFrom.current === "navigation" ? document.querySelector<HTMLElement>(CURRENT_ROW) : null;
      (row ?? document.getElementById(pageAreaId))?.focus();
    }
  }, [page, pageAreaId]);
}
