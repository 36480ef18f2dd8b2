import { useCallback } from "react";
import { useLocation } from "react-router";
import { useOpenPage } from "../../base/open-page";
import { useLatest } from "../../base/use-latest";
import { useTeamsOptional } from "../../core/teams/context";
import { dayKeyFromDate } from "../../kit/dates/days";
import { resolveNewTaskTarget } from "../model/new-task-target";
import { useTaskStoreActions } from "./context";

/**
 * Opens the form for a new task: in the open team, due today on the day's pages, or blank. The returned function never
 * changes.
 */
export function useOpenNewTask(): () => void {
  const { startCreate, openDraftWithDueDate } = useTaskStoreActions();
  const latest = useLatest({
    pathname: useLocation().pathname,
    teams: useTeamsOptional()?.teams,
  });
  const openPage = useOpenPage();
  return useCallback(() => {
    const { pathname, teams = [] } = latest.current;
    const target = resolveNewTaskTarget(pathname, teams, dayKeyFromDate(new Date()));
    if (target.kind === "team") {
      openPage(target.href);
    } else if (target.dueDayKey) {
      openDraftWithDueDate(target.dueDayKey);
    } else {
      startCreate();
    }
  }, [latest, openPage, startCreate, openDraftWithDueDate]);
}

export const useOpenNewTaskOn = (): ((dayKey: string) => void) => useTaskStoreActions().openDraftWithDueDate;
