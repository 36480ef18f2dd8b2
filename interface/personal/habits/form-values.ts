import { ALL_WEEKDAYS } from "@shared/common/weekdays";
import type { Habit } from "@shared/productivity/habits";
import { PERSONAL_ACCENT_COLORS } from "../../kit/colors/color";
import { duplicateTitle } from "../../kit/library/duplicate-title";
import { type ItemEdit, type ItemValues, itemValuesOf } from "../library/item-form";
import type { CreateHabitPayload } from "./requests";

/** The frequency is derived from the days. */
interface HabitValues extends ItemValues, Pick<Habit, "color" | "daysOfWeek" | "targetCount"> {
  /** "" if there is no reminder. */
  reminderTime: string;
}

export const habitValuesOf = (habit: Habit | null): HabitValues => ({
  ...itemValuesOf(habit),
  color: habit?.color ?? PERSONAL_ACCENT_COLORS[0],
  daysOfWeek: habit?.frequency === "weekly" ? habit.daysOfWeek.toSorted() : ALL_WEEKDAYS,
  targetCount: habit?.targetCount ?? 1,
  reminderTime: habit?.reminderTime ?? "",
});

export const habitSettings = ({ color, daysOfWeek, targetCount, reminderTime }: HabitValues) =>
  ({
    color,
    frequency: daysOfWeek.length === ALL_WEEKDAYS.length ? "daily" : "weekly",
    daysOfWeek,
    targetCount,
    reminderTime: reminderTime || null,
  }) as const;

export function editedHabitSettings({ values, changed }: ItemEdit<HabitValues>) {
  const { color, frequency, daysOfWeek, targetCount, reminderTime } = habitSettings(values);
  return {
    ...("color" in changed && { color }),
    // The days would have no effect if somebody has made the habit a daily one.
    ...("daysOfWeek" in changed && { frequency, daysOfWeek }),
    ...("targetCount" in changed && { targetCount }),
    ...("reminderTime" in changed && { reminderTime }),
  };
}

export function buildDuplicateHabitPayload(habit: Habit): CreateHabitPayload {
  const { title, description, color, frequency, daysOfWeek, targetCount, reminderTime } = habit;
  return { title: duplicateTitle(title), description, color, frequency, daysOfWeek, targetCount, reminderTime };
}
