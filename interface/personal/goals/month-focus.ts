import type { PlanningPrefs } from "@shared/productivity/planning-prefs";
import { t } from "../../base/i18n";
import { MONTHLY_PLAN_SLOT_LIMIT, monthKeyFromDate, monthlyFocusGoalToggle } from "../../core/planning/slots";
import { describeSaveFailure, loadPlanningPrefs, patchPlanningPrefs } from "../../core/planning/store";
import { PERSONAL_SCOPES } from "../../core/teams/productivity-scope";
import { useToast } from "../../kit/toasts/toast-provider";
import { useWrite } from "../../kit/use-write";
import { isGoalActive } from "./rules";
import { goalsResource } from "./store";

/** Returns a function that adds a goal to this month's focus. It shows errors and never rejects. */
export function useAddToMonthFocus(): (goalId: string) => Promise<unknown> {
  const { toast } = useToast();
  const { run } = useWrite();
  async function add(goalId: string) {
    const [prefs, goals] = await Promise.all([loadPlanningPrefs(), goalsResource.load(PERSONAL_SCOPES.personal)]);
    const monthKey = monthKeyFromDate(new Date());
    function withGoal({ monthlyPlans }: PlanningPrefs) {
      // Completed and deleted goals don't count towards the limit.
      const held = (monthlyPlans[monthKey]?.focusGoalIds ?? []).filter((id) =>
        goals.some((goal) => goal.id === id && isGoalActive(goal)),
      );
      return monthlyFocusGoalToggle(held, goalId);
    }
    if (withGoal(prefs).includes(goalId)) {
      await patchPlanningPrefs((stored) => ({ monthlyPlans: { [monthKey]: { focusGoalIds: withGoal(stored) } } }));
    } else {
      toast.info(t("Monthly focus is full ({{MONTHLY_PLAN_SLOT_LIMIT}} goals).", { MONTHLY_PLAN_SLOT_LIMIT }));
    }
  }
  return (goalId) => run(() => add(goalId), { failed: describeSaveFailure });
}
