import { teamHref } from "./routes";

/** Routes that open a goal, a habit, a routine or a recurring task in its list. */

export const GOAL_ID_PARAM = "goal";
export const HABIT_ID_PARAM = "habit";
export const ROUTINE_ID_PARAM = "routine";
export const RECURRING_TASK_ID_PARAM = "recurring";

/** Routines are a tab of the habits page. */
export const ROUTINES_LIBRARY_HREF = "/home/habits?tab=routines";

const inPersonalList = (listHref: string, param: string) => (id: string) =>
  `${listHref}${listHref.includes("?") ? "&" : "?"}${param}=${encodeURIComponent(id)}`;
export const buildPersonalGoalHref = inPersonalList("/home/goals", GOAL_ID_PARAM);
export const buildPersonalHabitHref = inPersonalList("/home/habits", HABIT_ID_PARAM);
export const buildPersonalRoutineHref = inPersonalList(ROUTINES_LIBRARY_HREF, ROUTINE_ID_PARAM);
export const buildPersonalRecurringTaskHref = inPersonalList("/home/recurring-tasks", RECURRING_TASK_ID_PARAM);

const inTeamSection = (section: string, param: string) => (teamId: string, id: string) =>
  `${teamHref(teamId)}?tab=work&section=${section}&${param}=${encodeURIComponent(id)}`;
export const buildTeamGoalHref = inTeamSection("goals", GOAL_ID_PARAM);
export const buildTeamHabitHref = inTeamSection("habits", HABIT_ID_PARAM);
export const buildTeamRoutineHref = inTeamSection("routines", ROUTINE_ID_PARAM);
export const buildTeamRecurringTaskHref = inTeamSection("recurring", RECURRING_TASK_ID_PARAM);
