import { useEffect, useRef } from "react";
import { isShortcutSuppressedTarget } from "../../base/shortcut-targets";
import {
  closestTaskElement,
  focusTaskElement,
  ROW_BUTTON,
  resolveFocusedTaskId,
  useTaskSurfaceKeys,
} from "../actions/key-presses";

const OWNS_ARROWS_SELECTOR = '[role="combobox"], [role="separator"], [role="slider"]';
const STEPS: Readonly<Record<string, 1 | -1>> = { ArrowDown: 1, ArrowUp: -1 };

const taskRows = () => [...document.querySelectorAll<HTMLElement>("[data-task-id]")];
const idsOf = (rows: readonly HTMLElement[]) => rows.map((row) => row.dataset.taskId);
const visibleTaskRows = (): HTMLElement[] => taskRows().filter((row) => row.getClientRects().length > 0);

/** Opens the task above or below with the arrow keys, in the order of the rows on screen. */
export function useTaskPaneArrowNav(selectedId: string | null, openTask: (id: string) => void): void {
  // The order when the task was opened. If it is completed, its row disappears, and the keys continue from its old
  // position.
  const orderAtOpening = useRef<(string | undefined)[]>([]);
  useEffect(() => {
    orderAtOpening.current = selectedId ? idsOf(taskRows()) : [];
  }, [selectedId]);

  useTaskSurfaceKeys(
    (event) => {
      const { target } = event;
      const step = STEPS[event.key];
      const isOwned = target instanceof Element && target.closest(OWNS_ARROWS_SELECTOR);
      if (!step || !selectedId || event.shiftKey || isOwned || isShortcutSuppressedTarget(target)) {
        return;
      }
      const rows = visibleTaskRows();
      const ids = idsOf(rows);
      const order = ids.includes(selectedId)
        ? ids
        : orderAtOpening.current.filter((id) => id === selectedId || ids.includes(id));
      const at = order.indexOf(selectedId);
      const next = at === -1 ? undefined : rows[ids.indexOf(order[at + step])];
      if (!next?.dataset.taskId) {
        return;
      }
      event.preventDefault();
      openTask(next.dataset.taskId);
      // Remove the focus from the list, because its keys act on the focused row.
      if (closestTaskElement(target) || target === document.body) {
        focusTaskElement(next);
      } else {
        next.scrollIntoView({ block: "nearest" });
      }
    },
    { last: true },
  );
}

/** Whether this is the row of a task, the row's button, or the button of its entry in a calendar or chart. */
export const isRowOfTask = (element: HTMLElement, taskId: string): boolean =>
  element.dataset.opens === taskId ||
  (element.matches(`[data-task-id], ${ROW_BUTTON}`) && resolveFocusedTaskId(element) === taskId);
