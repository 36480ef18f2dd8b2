import { parseTextList } from "@shared/common/parse-json";
import { type ExternalCalendarProvider, externalCalendarProviderConfig } from "../../core/calendar/providers";
import { createScopedPreference } from "../../data/scoped-storage";

const hiddenOf = (provider: ExternalCalendarProvider) =>
  createScopedPreference<readonly string[]>(externalCalendarProviderConfig(provider).hiddenStorageKey, parseTextList);

const HIDDEN = { google: hiddenOf("google"), outlook: hiddenOf("outlook") };

/** Hiding a calendar only filters what is shown. Its events are still loaded. */
export function useHiddenExternalCalendars(provider: ExternalCalendarProvider) {
  const { read, write, useValue } = HIDDEN[provider];
  return {
    hidden: useValue(),
    toggle: (key: string) => write(read().includes(key) ? read().filter((other) => other !== key) : [...read(), key]),
    showAll: () => write([]),
  };
}
