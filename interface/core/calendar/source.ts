import { useSyncExternalStore } from "react";
import { createBus } from "../../base/bus";
import { readScopedStorageItem, writeScopedStorageItem } from "../../data/scoped-storage";
import { type ExternalCalendarProvider, isExternalCalendarProvider } from "./providers";

const CALENDAR_SOURCE_KEY = "tarnivex:calendar-source";

/** What the calendar page shows: the user's own tasks, or an outside calendar. */
export type CalendarSource = "tarnivex" | ExternalCalendarProvider;

export const isCalendarSource = (value: unknown): value is CalendarSource =>
  value === "tarnivex" || isExternalCalendarProvider(value);

export const parseCalendarSource = (raw: unknown): CalendarSource => (isCalendarSource(raw) ? raw : "tarnivex");

const { subscribe, notify } = createBus();

export const readCalendarSourcePref = (): CalendarSource =>
  parseCalendarSource(readScopedStorageItem(CALENDAR_SOURCE_KEY));

export function setCalendarSourcePref(source: CalendarSource): void {
  writeScopedStorageItem(CALENDAR_SOURCE_KEY, source);
  notify();
}

export const useCalendarSourcePref = (): CalendarSource => useSyncExternalStore(subscribe, readCalendarSourcePref);
