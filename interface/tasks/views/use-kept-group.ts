import { type FocusEvent, useState } from "react";
import type { TaskListGroup } from "../model/grouping";

interface KeptGroup {
  group: TaskListGroup;
  index: number;
}

export type GroupFocusHandlers = ReturnType<ReturnType<typeof useKeptGroup>["focusHandlersFor"]>;

/**
 * Keeps the group in which the user is typing a new task, even if its last task has been moved, perhaps by somebody
 * else. Without the input, the next letters would act on the other tasks as shortcuts.
 */
export function useKeptGroup(groups: readonly TaskListGroup[]) {
  const [kept, setKept] = useState<KeptGroup | null>(null);
  const isMissing = kept !== null && groups.every(({ key }) => key !== kept.group.key);
  return {
    isMissing,
    shownGroups: isMissing ? groups.toSpliced(kept.index, 0, { ...kept.group, tasks: [] }) : groups,
    focusHandlersFor: (group: TaskListGroup, index: number) => ({
      onFocus({ target }: FocusEvent) {
        if (target instanceof HTMLInputElement && target.type === "text") {
          setKept({ group, index });
        }
      },
      onBlur({ target }: FocusEvent) {
        // When the window loses the focus, the input keeps it.
        if (target !== document.activeElement) {
          setKept(null);
        }
      },
    }),
  };
}
