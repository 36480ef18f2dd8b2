import type { Routine, RoutineCompletion } from "@shared/productivity/routines";
import { percentDone } from "../../base/percent-done";

type Steps = Pick<Routine, "steps">;
type Progress = Pick<RoutineCompletion, "stepsCompleted"> | null | undefined;

export const findRoutineCompletion = (completions: readonly RoutineCompletion[], routineId: string) =>
  completions.find((completion) => completion.routineId === routineId);

export const isRoutineStepDone = (stepId: string, completion: Progress): boolean =>
  completion?.stepsCompleted.includes(stepId) ?? false;

export const routineStepsCompletedCount = ({ steps }: Steps, completion: Progress): number =>
  steps.filter(({ id }) => isRoutineStepDone(id, completion)).length;

export const formatRoutineProgressLabel = (routine: Steps, completion: Progress): string =>
  routine.steps.length > 0 ? `${routineStepsCompletedCount(routine, completion)} of ${routine.steps.length}` : "";

export const routineProgressPercent = (routine: Steps, completion: Progress): number =>
  percentDone(routineStepsCompletedCount(routine, completion), routine.steps.length);

export const isRoutineFullyDone = (routine: Steps, completion: Progress): boolean =>
  routine.steps.length > 0 && routineStepsCompletedCount(routine, completion) === routine.steps.length;

/** The ticked steps after this one has changed, in the order in which they were ticked. Leaves out deleted steps. */
export function nextStepsCompleted(
  stepIds: readonly string[],
  completedIds: readonly string[],
  stepId: string,
  done: boolean,
): string[] {
  const next = done ? new Set([...completedIds, stepId]) : completedIds.filter((id) => id !== stepId);
  return [...next].filter((id) => stepIds.includes(id));
}
