import { ErrorState } from "../../../kit/states/error-state";
import { useGoals } from "../../../personal/goals/provider";
import { useHabits } from "../../../personal/habits/provider";
import { useRoutines } from "../../../personal/routines/provider";
import { useDay } from "./providers";

/** Shows that tasks, habits or routines couldn't be loaded. Otherwise the day would look free. */
export function DayLoadError({ orElse }: { orElse?: string | null }) {
  const { loadError } = useDay();
  const failed = [useHabits(), useRoutines(), useGoals()].find(({ isUnavailable }) => isUnavailable);
  const message = loadError ?? failed?.error ?? orElse;
  // "Try again" retries everything that has failed, so no handler is needed here.
  return message && <ErrorState compact className="today__error" message={message} onRetry={() => {}} />;
}
