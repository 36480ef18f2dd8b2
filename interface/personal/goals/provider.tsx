import { msg } from "@shared/i18n/msg";
import type { Goal } from "@shared/productivity/goals";
import { type ReactNode, useMemo } from "react";
import { resolveErrorMessage } from "../../base/error-messages";
import { provided } from "../../base/provided";
import { PERSONAL_SCOPES, type ProductivityScope } from "../../core/teams/productivity-scope";
import { withItemChanged } from "../library/items";
import { useLibraryStore } from "../library/use-library-store";
import { milestonesPatch, milestoneToggleKey } from "./rules";
import { GOALS } from "./store";

export const [GoalsContext, useGoals] = provided<ReturnType<typeof useGoalsValue>>("useGoals", "GoalsProvider");

interface GoalsProviderProps {
  /** Must be the same object on every render. */
  scope?: ProductivityScope;
  children: ReactNode;
}

export const GoalsProvider = ({ scope = PERSONAL_SCOPES.personal, children }: GoalsProviderProps) => (
  <GoalsContext value={useGoalsValue(scope)}>{children}</GoalsContext>
);

function useGoalsValue(scope: ProductivityScope) {
  const { data: goals, state, writes, toggling } = useLibraryStore(GOALS, scope, msg("Could not delete goal"));
  const operations = useMemo(
    () => ({
      readGoal: writes.read,
      createGoal: writes.create,
      updateGoal: writes.update,
      changeGoal: writes.change,
      deleteGoal: writes.delete,
      reorderGoals: writes.reorder,
      async toggleMilestone(goalId: string, milestoneId: string): Promise<void> {
        const goal = writes.shown().find(({ id }) => id === goalId);
        const seen = goal?.milestones.find(({ id }) => id === milestoneId);
        if (!seen) {
          return;
        }
        const patchOf = ({ milestones, progressPercent }: Goal) =>
          milestonesPatch(
            withItemChanged(milestones, milestoneId, (milestone) => ({ ...milestone, done: !seen.done })),
            progressPercent,
          );
        await writes.tick(milestoneToggleKey(goalId, milestoneId), writes.change(goalId, patchOf), (failure) =>
          resolveErrorMessage(failure, "Could not update milestone"),
        );
      },
    }),
    [writes],
  );
  return useMemo(
    () => ({ ...state, ...operations, goals, togglingMilestoneKeys: toggling }),
    [state, operations, goals, toggling],
  );
}
