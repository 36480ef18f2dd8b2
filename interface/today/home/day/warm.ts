import { loadPlanningPrefs } from "../../../core/planning/store";
import { PERSONAL_SCOPES } from "../../../core/teams/productivity-scope";
import { goalsResource } from "../../../personal/goals/store";
import { habitsResource } from "../../../personal/habits/store";
import { routinesResource } from "../../../personal/routines/store";

/** Loads everything that Today shows besides the tasks. Never rejects. */
export const warmToday = () =>
  Promise.allSettled([
    loadPlanningPrefs(),
    ...[habitsResource, routinesResource, goalsResource].map((resource) => resource.load(PERSONAL_SCOPES.personal)),
  ]);
