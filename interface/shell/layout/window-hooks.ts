import { useEffect, useRef } from "react";
import { useLocation } from "react-router";
import { toLastOpenedRoute, writeLastOpenedRoute } from "../../app/launch-path";
import { scheduleIdle } from "../../base/idle";
import { isEditableFocusTarget } from "../../base/shortcut-targets";

const SUSPEND_WINDOW_DRAG_CLASS = "suspend-window-drag";
const CURRENT_ROW = '.sidebar [aria-current="page"]';

export function usePersistLastOpenedRoute(): void {
  const { pathname, search } = useLocation();
  useEffect(() => writeLastOpenedRoute(toLastOpenedRoute(pathname, search)), [pathname, search]);
}

/** Scrolls the sidebar to the current page, which the user may have opened in another way. */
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
        // Measuring right now would lay out the whole new page an additional time.
        scheduleIdle(() => {
          // The user may have gone on to another page, whose sidebar no longer has this row.
          if (shown.current === row) {
            scrollToRow(list, row);
          }
        });
      }
    }
  }, [location]);
}

/** Not `scrollIntoView`, because Tab would then continue from this row. */
function scrollToRow(list: Element, row: Element): void {
  const [{ top, bottom, height }, edge] = [row.getBoundingClientRect(), list.getBoundingClientRect()];
  if (top < edge.top || bottom > edge.bottom) {
    list.scrollTop += top - edge.top - (edge.height - height) / 2;
  }
}

/**
 * While the user edits text, the window can't be dragged at its bar. A click there would otherwise not leave the field.
 */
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
 * Moves the focus after a change of page, because the focused link or menu often disappears. If it was in the
 * navigation, it moves to the current entry there, otherwise into the page.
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
