import { ErrorState } from "../../../kit";
import { useGoals } from "../../../personal/goals/provider";
import { useHabits } from "../../../personal/habits/provider";
import { useRoutines } from "../../../personal/routines/provider";
import { useDay } from "./providers";

/** Tells of a store that has nothing but an error, which would otherwise read as a free day. */
export function DayLoadError({ orElse }: { orElse?: string | null }) {
  const { loadError } = useDay();
  const failed = [useHabits(), useRoutines(), useGoals()].find(({ isUnavailable }) => isUnavailable);
  const message = loadError ?? failed?.error ?? orElse;
  // The press itself has every store that failed try again.
  return message && <ErrorState compact className="today__error" message={message} onRetry={() => {}} />;
}
