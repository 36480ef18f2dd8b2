import { readStoredText, writeStoredText } from "../../base/stored-text";

const INCLUDE_COMPLETED_KEY = "tarnivex.tasks.includeCompleted";
const CALENDAR_COLOR_MODE_KEY = "tarnivex:tasks-calendar-color-mode";

export const readTasksIncludeCompleted = (): boolean => readStoredText(INCLUDE_COMPLETED_KEY) === "1";
export const writeTasksIncludeCompleted = (include: boolean) =>
  writeStoredText(INCLUDE_COMPLETED_KEY, include ? "1" : "0");

/** "context" gives each workspace a colour. It needs the overlay that shows both workspaces. */
export type CalendarColorMode = "category" | "priority" | "context";

export function readCalendarColorMode(overlayEnabled: boolean): CalendarColorMode {
  const stored = readStoredText(CALENDAR_COLOR_MODE_KEY);
  return stored === "priority" || (stored === "context" && overlayEnabled) ? stored : "category";
}

export const writeCalendarColorMode = (mode: CalendarColorMode) => writeStoredText(CALENDAR_COLOR_MODE_KEY, mode);
