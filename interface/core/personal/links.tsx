import {
  GOAL_ID_PARAM,
  HABIT_ID_PARAM,
  RECURRING_TASK_ID_PARAM,
  ROUTINE_ID_PARAM,
  ROUTINES_LIBRARY_HREF,
} from "@shared/links/personal-items";
import { Navigate, useParams } from "react-router";

export function buildRoutinesLibraryRedirect(search: string): string {
  const params = new URLSearchParams(search);
  params.set("tab", "routines");
  return `/home/habits?${params}`;
}

const read = (name: string) => (params: URLSearchParams) => params.get(name) || null;
export const parseGoalIdFromSearchParams = read(GOAL_ID_PARAM);
export const parseHabitIdFromSearchParams = read(HABIT_ID_PARAM);
export const parseRoutineIdFromSearchParams = read(ROUTINE_ID_PARAM);
export const parseRecurringTaskIdFromSearchParams = read(RECURRING_TASK_ID_PARAM);

/** The list's address with a parameter that opens one item. */
export function productivityDetailHref(listHref: string, queryParam: string, entityId: string | undefined): string {
  if (!entityId) {
    return listHref;
  }
  const [path, query] = listHref.split("?");
  const params = new URLSearchParams(query);
  params.set(queryParam, entityId);
  return `${path}?${params}`;
}

interface DetailRedirectProps {
  listHref: string;
  queryParam: string;
  routeParam: string;
}

/** Redirects from an item's own address to the list, which opens it. */
function ProductivityDetailRedirect({ listHref, queryParam, routeParam }: DetailRedirectProps) {
  const { [routeParam]: id } = useParams();
  return <Navigate to={productivityDetailHref(listHref, queryParam, id)} replace />;
}

export const GoalDetailRedirect = () => (
  <ProductivityDetailRedirect listHref="/home/goals" queryParam={GOAL_ID_PARAM} routeParam="goalId" />
);
export const HabitDetailRedirect = () => (
  <ProductivityDetailRedirect listHref="/home/habits" queryParam={HABIT_ID_PARAM} routeParam="habitId" />
);
export const RoutineDetailRedirect = () => (
  <ProductivityDetailRedirect listHref={ROUTINES_LIBRARY_HREF} queryParam={ROUTINE_ID_PARAM} routeParam="routineId" />
);
export const RecurringTaskDetailRedirect = () => (
  <ProductivityDetailRedirect
    listHref="/home/recurring-tasks"
    queryParam={RECURRING_TASK_ID_PARAM}
    routeParam="recurringTaskId"
  />
);
