import { personalTaskHref, teamHref } from "@shared/links/routes";
import { hrefOf, withParams } from "../../base/address-writer";
import { type CalendarMode, calendarHref, isCalendarMode } from "../../core/calendar/address";
import { dayKeyFromDate, parseDateKey } from "../../kit/dates/days";
import { CREATE_PARAM, useAddressRequest } from "../../kit/library/address-requests";
import { TASKS_VIEWS, type TaskView } from "../model/constants";

const TASKS_PATH = "/home/tasks";
const TASKS_DUE_PARAM = "due";
const TASKS_CATEGORIES_PARAM = "categories";

/** The personal page has the open task's id in its path, a team's page in its query. */
export type TasksPageMode = { mode: "personal" } | { mode: "team"; teamId: string };

interface TasksAddressState {
  view: TaskView;
  calMode: CalendarMode;
  calAnchor: Date;
  taskId: string | null;
}

/** Only a team's page has a calendar and a Gantt chart. */
export function resolveUrlView(viewParam: string | null, mode: TasksPageMode["mode"]): TaskView {
  const view = TASKS_VIEWS.find((known) => known === viewParam) ?? "list";
  return mode === "personal" && (view === "calendar" || view === "gantt") ? "list" : view;
}

/** The address for this state of a tasks page. Other parameters of the query are kept. */
export function buildTasksHref(page: TasksPageMode, current: URLSearchParams, state: TasksAddressState): string {
  const query = withTasksViewState(current, state);
  return page.mode === "team"
    ? hrefOf(teamHref(page.teamId), withParams(query, { tab: "work", section: "tasks", task: state.taskId }))
    : hrefOf(state.taskId ? personalTaskHref(state.taskId) : TASKS_PATH, withParams(query, { task: null }));
}

const withTasksViewState = (current: URLSearchParams, { view, calMode, calAnchor }: TasksAddressState) =>
  withParams(current, {
    view: view === "list" ? null : view,
    cal: view === "calendar" ? calMode : null,
    date: view === "calendar" ? dayKeyFromDate(calAnchor) : null,
  });

/** Undefined if the parameter isn't a valid day. */
export function readDayKey(params: URLSearchParams, name: string): string | undefined {
  const key = params.get(name) ?? "";
  return parseDateKey(key) ? key : undefined;
}

export function readCalendarMode(params: URLSearchParams): CalendarMode | undefined {
  const mode = params.get("cal");
  return isCalendarMode(mode) ? mode : undefined;
}

/** Redirects old links: the personal calendar used to be a view of the tasks page. */
export const legacyTasksCalendarRedirect = (params: URLSearchParams): string | null =>
  params.get("view") === "calendar"
    ? calendarHref({ mode: readCalendarMode(params), date: readDayKey(params, "date") })
    : null;

export function useTasksCreateFromUrl(openDraftWithDueDate: (dayKey: string) => void, startCreate: () => void): void {
  useAddressRequest(
    CREATE_PARAM,
    (params) => {
      const due = readDayKey(params, TASKS_DUE_PARAM);
      return due ? openDraftWithDueDate(due) : startCreate();
    },
    [TASKS_DUE_PARAM],
  );
}

export const useTasksCategoriesFromUrl = (setCategoriesOpen: (open: boolean) => void): void =>
  useAddressRequest(TASKS_CATEGORIES_PARAM, () => setCategoriesOpen(true));
