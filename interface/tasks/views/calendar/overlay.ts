import type { Task } from "@shared/productivity/tasks";
import { useMemo } from "react";
import { otherLifeContext } from "../../../data/life-context";
import { getFormattingLocale } from "../../../kit/dates/format";
import { hasDueTime } from "../../model/due-dates";
import { useTasks } from "../../store/context";
import { isTeamScope } from "../../store/scope";
import { useWorkspaceTasks } from "../../store/use-workspace-tasks";
import { onceForEachDueDate } from "./model";
import { useOverlaySources } from "./overlay-choice";

/** The tasks of all selected workspaces. A team's calendar only shows its own tasks. */
export function useCalendarOverlay() {
  const { tasks: own, scopeMeta, lifeContext } = useTasks();
  const overlayEnabled = !isTeamScope(scopeMeta.scope);
  const sources = useOverlaySources();
  const otherContext = otherLifeContext(lifeContext);
  const withOwn = !overlayEnabled || sources[lifeContext];
  const withOther = overlayEnabled && sources[otherContext];
  const other = useWorkspaceTasks(otherContext, withOther);
  const tasks = useMemo(() => (withOwn ? own.concat(other.tasks) : other.tasks), [withOwn, own, other.tasks]);
  return {
    overlayEnabled,
    tasks,
    /** True if the other workspace's list isn't loaded. */
    isIncomplete: withOther && !other.hasList,
    error: other.error,
  };
}

/** A task without a time comes before the others of its day, whichever way its day was chosen. */
const placeInTime = (dueDate: string): number =>
  hasDueTime(dueDate) ? Date.parse(dueDate) : new Date(dueDate).setHours(0, 0, 0, 0);

/** Combines the lists without duplicates, sorted by due date and title. Tasks without a due date come last. */
export function mergeTasksByContext(...lists: (readonly Task[])[]): Task[] {
  const { compare } = new Intl.Collator(getFormattingLocale());
  const placeOf = onceForEachDueDate(placeInTime);
  const byId = new Map<string, { task: Task; due: number }>();
  for (const list of lists) {
    for (const task of list) {
      if (!byId.has(task.id)) {
        byId.set(task.id, { task, due: task.dueDate ? placeOf(task.dueDate) : Number.MAX_SAFE_INTEGER });
      }
    }
  }
  return [...byId.values()]
    .sort((a, b) => a.due - b.due || compare(a.task.title, b.task.title))
    .map(({ task }) => task);
}
