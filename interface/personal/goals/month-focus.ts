import { resolveErrorMessage } from "../../base/error-messages";
import { t } from "../../base/i18n";
import { MONTHLY_PLAN_SLOT_LIMIT, monthKeyFromDate, monthlyFocusGoalToggle } from "../../core/planning/slots";
import { loadPlanningPrefs, usePlanningPrefs } from "../../core/planning/store";
import { PERSONAL_SCOPES } from "../../core/teams/productivity-scope";
import { useToast } from "../../kit/toasts/toast-provider";
import { isGoalActive } from "./rules";
import { goalsResource } from "./store";

/** Returns a function that adds a goal to this month's focus. It shows errors and never rejects. */
export function useAddToMonthFocus(): (goalId: string) => Promise<void> {
  const { toast } = useToast();
  const { setMonthlyFocusGoalIds } = usePlanningPrefs();
  return async (goalId) => {
    try {
      const [prefs, goals] = await Promise.all([loadPlanningPrefs(), goalsResource.load(PERSONAL_SCOPES.personal)]);
      const monthKey = monthKeyFromDate(new Date());
      // Completed and deleted goals don't count towards the limit.
      const held = (prefs.monthlyPlans[monthKey]?.focusGoalIds ?? []).filter((id) =>
        goals.some((goal) => goal.id === id && isGoalActive(goal)),
      );
      const next = monthlyFocusGoalToggle(held, goalId);
      if (next.includes(goalId)) {
        setMonthlyFocusGoalIds(monthKey, next);
      } else {
        toast.info(t("Monthly focus is full ({{MONTHLY_PLAN_SLOT_LIMIT}} goals).", { MONTHLY_PLAN_SLOT_LIMIT }));
      }
    } catch (failure) {
      toast.error(resolveErrorMessage(failure));
    }
  };
}
