import { formatTime24 } from "@shared/common/clock-label";
import { CLOCK_TIME_PATTERN } from "@shared/common/fields";
import { parseFlexibleTime, toTimeValue } from "../dates/parse";

/** Marks the field and its panel, so that other code can recognise events from them. */
export const TIME_PICKER_MARK = { "data-time-picker": "" };
export const TIME_PICKER_SELECTOR = "[data-time-picker]";

export interface TimePickerParts {
  hour12: number;
  minute: number;
  period: "AM" | "PM";
}

export const defaultTimePickerParts: TimePickerParts = { hour12: 9, minute: 0, period: "AM" };

/** Only checks the format "HH:MM". */
export const isValidTimeValue = (value: string): boolean => CLOCK_TIME_PATTERN.test(value);

export const formatTimeValueDisplay = (value: string): string => (isValidTimeValue(value) ? formatTime24(value) : "");

export function parseTimeValue(value: string): TimePickerParts | null {
  const [hour = 0, minute = 0] = value.split(":").map(Number);
  return isValidTimeValue(value) && minute <= 59
    ? { hour12: hour % 12 || 12, minute, period: hour >= 12 ? "PM" : "AM" }
    : null;
}

export const resolveTimePickerParts = (value: string): TimePickerParts =>
  parseTimeValue(value) ?? defaultTimePickerParts;

export const buildTimeValue = ({ hour12, minute, period }: TimePickerParts): string =>
  toTimeValue(hour12, minute, period) ?? "";

/** Returns a time, "" for "no time", or null if the text can't be read. Accepts "9am" too. */
export function parseTypedTimeValue(raw: string): string | null {
  const text = raw.trim();
  const [, hour, period] = /^(\d{1,2})\s*([ap]m)$/i.exec(text) ?? [];
  return hour ? toTimeValue(Number(hour), 0, period) : text && parseFlexibleTime(text);
}
