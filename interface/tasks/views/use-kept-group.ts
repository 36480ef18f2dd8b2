import { type FocusEvent, useState } from "react";
import { onceReleased } from "../../base/pointer-release";
import { useHasEntries } from "../../data/entry-drafts";
import type { TaskGroupBy, TaskListGroup } from "../model/grouping";
import { useTasks } from "../store/context";
import { inlineTitleDraftKey } from "./add-row";

interface KeptGroup {
  group: TaskListGroup;
  index: number;
  groupBy: TaskGroupBy;
  hasFocus: boolean;
}

export type GroupFocusHandlers = ReturnType<ReturnType<typeof useKeptGroup>["focusHandlersFor"]>;

/**
 * Keeps the group in which the user is typing a new task, even if its last task has been completed or moved, perhaps by
 * somebody else. Without the input, the next letters would act on the other tasks as shortcuts. An unfinished title
 * keeps its group too.
 */
export function useKeptGroup(groups: readonly TaskListGroup[], groupBy: TaskGroupBy) {
  const store = useTasks();
  const [kept, setKept] = useState<KeptGroup | null>(null);
  const hasTitle = useHasEntries(kept ? inlineTitleDraftKey(store, kept.group.key) : "");
  const isMissing = kept !== null && kept.groupBy === groupBy && groups.every(({ key }) => key !== kept.group.key);
  return {
    isTyping: isMissing && kept.hasFocus,
    shownGroups:
      isMissing && (kept.hasFocus || hasTitle) ? groups.toSpliced(kept.index, 0, { ...kept.group, tasks: [] }) : groups,
    focusHandlersFor: (group: TaskListGroup, index: number) => ({
      onFocus({ target }: FocusEvent) {
        if (target instanceof HTMLInputElement && target.type === "text") {
          setKept({ group, index, groupBy, hasFocus: true });
        }
      },
      onBlur({ target }: FocusEvent) {
        // When the window loses the focus, the input keeps it.
        if (target !== document.activeElement) {
          onceReleased(() =>
            setKept((current) => (current?.group.key === group.key ? { ...current, hasFocus: false } : current)),
          );
        }
      },
    }),
  };
}
