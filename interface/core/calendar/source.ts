import { createScopedPreference } from "../../data/scoped-storage";
import { type ExternalCalendarProvider, isExternalCalendarProvider } from "./providers";

const CALENDAR_SOURCE_KEY = "tarnivex:calendar-source";

/** What the calendar page shows: the user's own tasks, or an outside calendar. */
export type CalendarSource = "tarnivex" | ExternalCalendarProvider;

export const isCalendarSource = (value: unknown): value is CalendarSource =>
  value === "tarnivex" || isExternalCalendarProvider(value);

export const parseCalendarSource = (raw: unknown): CalendarSource => (isCalendarSource(raw) ? raw : "tarnivex");

export const {
  read: readCalendarSourcePref,
  write: setCalendarSourcePref,
  useValue: useCalendarSourcePref,
} = createScopedPreference(CALENDAR_SOURCE_KEY, parseCalendarSource, String);
