import { useCallback } from "react";
import { useLocation, useNavigate } from "react-router";
import { typeAhead } from "../../base/type-ahead";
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
    navigate: useNavigate(),
  });
  return useCallback(() => {
    const { pathname, teams = [], navigate } = latest.current;
    const target = resolveNewTaskTarget(pathname, teams, dayKeyFromDate(new Date()));
    if (target.kind === "team") {
      typeAhead();
      void navigate(target.href);
    } else if (target.dueDayKey) {
      openDraftWithDueDate(target.dueDayKey);
    } else {
      startCreate();
    }
  }, [latest, startCreate, openDraftWithDueDate]);
}

export const useOpenNewTaskOn = (): ((dayKey: string) => void) => useTaskStoreActions().openDraftWithDueDate;
