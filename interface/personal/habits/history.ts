import type { Habit, HabitSummary } from "@shared/productivity/habits";
import { addDays, dayKeyFromDate, parseDayKey } from "../../kit/dates/days";
import { COMPOSE_DAY_LETTERS } from "../../kit/dates/names";
import { coversRange, getHabitCheckIns, HABIT_LIBRARY_SUMMARY_DAYS } from "./summary";

export interface HabitHistoryCell {
  date: string;
  /** "unknown" means that the day hasn't been loaded. */
  state: "done" | "missed" | "due" | "off" | "before" | "unknown";
  isToday: boolean;
}

const STATE_LABELS = {
  done: "Done",
  missed: "Missed",
  due: "Not done yet",
  off: "Not scheduled",
  before: "Before this habit started",
};

export const isHabitScheduledOnDate = (habit: Pick<Habit, "frequency" | "daysOfWeek">, date: string): boolean =>
  habit.frequency === "daily" || habit.daysOfWeek.includes(parseDayKey(date).getDay());

/** The oldest day comes first. */
function daysUpTo(todayKey: string, dayCount: number): Date[] {
  const today = parseDayKey(todayKey);
  return Array.from({ length: dayCount }, (_, index) => addDays(today, index + 1 - dayCount));
}

export const buildHabitHistoryDayLetters = (todayKey: string, dayCount: number): string[] =>
  daysUpTo(todayKey, dayCount).map((day) => COMPOSE_DAY_LETTERS[day.getDay()] ?? "?");

export function buildHabitHistoryCells(
  habit: Habit,
  summary: HabitSummary | null,
  todayKey: string,
  dayCount = HABIT_LIBRARY_SUMMARY_DAYS,
): HabitHistoryCell[] {
  const doneDays = new Set(getHabitCheckIns(summary, habit.id).map(({ date }) => date));
  const [startDay = todayKey] = [dayKeyFromDate(new Date(habit.createdAt)), ...doneDays].sort();

  function stateOn(date: string): HabitHistoryCell["state"] {
    if (doneDays.has(date)) {
      return "done";
    }
    if (!coversRange(summary, { from: date, to: date })) {
      return "unknown";
    }
    if (date < startDay) {
      return "before";
    }
    if (!isHabitScheduledOnDate(habit, date)) {
      return "off";
    }
    return date === todayKey ? "due" : "missed";
  }
  return daysUpTo(todayKey, dayCount)
    .map(dayKeyFromDate)
    .map((date) => ({ date, state: stateOn(date), isToday: date === todayKey }));
}

/** Created once, because a table formats hundreds of days, but not while the first page loads. */
let cellDay: Intl.DateTimeFormat | undefined;

function formatCellDay(date: string): string {
  // With UTC, a change of the time zone doesn't matter.
  cellDay ??= new Intl.DateTimeFormat(undefined, { weekday: "short", month: "short", day: "numeric", timeZone: "UTC" });
  return cellDay.format(new Date(date));
}

export function formatHabitHistoryCellTitle({ date, state, isToday }: HabitHistoryCell): string {
  const day = isToday ? "Today" : formatCellDay(date);
  return state === "unknown" ? day : `${day} · ${STATE_LABELS[state]}`;
}

export function formatHabitHistorySummary(cells: readonly HabitHistoryCell[]): string {
  const count = (state: HabitHistoryCell["state"]) => cells.filter((cell) => cell.state === state).length;
  return `Last ${cells.length} days: ${count("done")} done, ${count("missed")} missed`;
}
