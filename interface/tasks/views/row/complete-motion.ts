import type { Task } from "@shared/productivity/tasks";
import { useEffect, useState } from "react";
import { readMotionPreferences, shouldAnimateExit } from "../../../base/motion";

export const TASK_COMPLETE_HOLD_MS = 520;

export const shouldPlayTaskCompleteMotionNow = (): boolean => shouldAnimateExit(readMotionPreferences());

/**
 * Shows tasks that were just completed as if they were still open, so that their rows stay in place during the
 * animation.
 */
export const holdCompletingTasks = (tasks: readonly Task[], completing: ReadonlyMap<string, Task>): readonly Task[] =>
  completing.size === 0 ? tasks : tasks.map((task) => completing.get(task.id) ?? task);

/** `completing` contains the tasks whose animation is playing, as they were before. */
export function useTaskCompleteMotion() {
  const [completing, setCompleting] = useState<ReadonlyMap<string, Task>>(new Map());
  const [timers] = useState(() => new Map<string, number>());
  useEffect(() => () => timers.forEach((timer) => void clearTimeout(timer)), [timers]);

  const cancelComplete = (id: string) => {
    clearTimeout(timers.get(id));
    if (timers.delete(id)) {
      setCompleting((held) => new Map([...held].filter(([heldId]) => heldId !== id)));
    }
  };
  const celebrateComplete = (task: Task) => {
    if (shouldPlayTaskCompleteMotionNow()) {
      clearTimeout(timers.get(task.id));
      timers.set(
        task.id,
        window.setTimeout(() => cancelComplete(task.id), TASK_COMPLETE_HOLD_MS),
      );
      setCompleting((held) => new Map(held).set(task.id, task));
    }
  };
  return { completing, celebrateComplete, cancelComplete };
}
