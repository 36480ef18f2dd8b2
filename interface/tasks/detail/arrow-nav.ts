import { type RefObject, useEffect, useRef } from "react";
import { isShortcutSuppressedTarget } from "../../base/shortcut-targets";
import { closestTaskElement, focusTaskElement, resolveFocusedTaskId, useTaskSurfaceKeys } from "../actions/key-presses";

const OWNS_ARROWS_SELECTOR = '[role="combobox"], [role="separator"], [role="slider"]';
const STEPS: Readonly<Record<string, 1 | -1>> = { ArrowDown: 1, ArrowUp: -1 };

const taskRows = () => [...document.querySelectorAll<HTMLElement>("[data-task-id]")];
const idsOf = (rows: readonly HTMLElement[]) => rows.map((row) => row.dataset.taskId);
const visibleTaskRows = (): HTMLElement[] => taskRows().filter((row) => row.getClientRects().length > 0);

/** The arrow keys open the task above or below the open one, as the rows stand on the screen. */
export function useTaskPaneArrowNav(selectedId: string | null, openTask: (id: string) => void): void {
  // Its row goes when the open task is marked as done: the keys then lead on from where it stood.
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
      // The list's keys act on the row with the focus, which must not stay behind.
      if (closestTaskElement(target) || target === document.body) {
        focusTaskElement(next);
      } else {
        next.scrollIntoView({ block: "nearest" });
      }
    },
    { last: true },
  );
}

/** Enter on the row of the task that is open already leads into its pane: Tab would have to pass every later row. */
export function useEnterTaskPane(taskId: string, pane: Readonly<RefObject<HTMLElement | null>>): void {
  useEffect(() => {
    const enter = (event: KeyboardEvent) => {
      const { key, target } = event;
      const isOnRow = target instanceof Element && target.matches("[data-task-id], .rd-row__button");
      if (key === "Enter" && !event.repeat && isOnRow && resolveFocusedTaskId(target) === taskId) {
        pane.current?.focus();
      }
    };
    // Before the row hears of it and opens its task.
    document.addEventListener("keydown", enter, true);
    return () => document.removeEventListener("keydown", enter, true);
  }, [taskId, pane]);
}
