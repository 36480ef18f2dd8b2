import type { ErrorCode } from "@shared/errors/codes";
import { msg } from "@shared/i18n/msg";
import type { CalendarProvider } from "@shared/integrations/calendars";

export type ExternalCalendarProvider = "google" | "outlook";

export interface ExternalCalendarProviderConfig {
  id: ExternalCalendarProvider;
  connectionProvider: CalendarProvider;
  /** The name on the calendar page. */
  name: string;
  /** The name in the settings and on imported tasks. */
  connectionLabel: string;
  accountBrand: string;
  openEventLabel: string;
  openWebLabel: string;
  /** Error codes that mean that the account has to be connected again. */
  reauthCodes: readonly ErrorCode[];
  /** Error codes that mean that the account or calendar no longer exists. */
  goneCodes: readonly ErrorCode[];
  hiddenStorageKey: string;
}

export const PROVIDER_CONFIGS: Readonly<Record<ExternalCalendarProvider, ExternalCalendarProviderConfig>> = {
  google: {
    id: "google",
    connectionProvider: "google_calendar",
    name: "Google Calendar",
    connectionLabel: msg("Google Calendar"),
    accountBrand: "Google",
    openEventLabel: "Open in Google Calendar",
    openWebLabel: "Open Google Calendar",
    reauthCodes: ["GOOGLE_CALENDAR_TOKEN_REVOKED", "GOOGLE_CALENDAR_SCOPE_INSUFFICIENT"],
    goneCodes: ["CALENDAR_CONNECTION_NOT_FOUND", "GOOGLE_CALENDAR_NOT_FOUND"],
    hiddenStorageKey: "tarnivex:calendar-hidden:google",
  },
  outlook: {
    id: "outlook",
    connectionProvider: "microsoft_calendar",
    name: "Outlook",
    connectionLabel: msg("Microsoft Calendar"),
    accountBrand: "Microsoft",
    openEventLabel: "Open in Outlook",
    openWebLabel: "Open Outlook on the web",
    reauthCodes: ["MICROSOFT_CALENDAR_TOKEN_REVOKED", "MICROSOFT_CALENDAR_SCOPE_INSUFFICIENT"],
    goneCodes: ["CALENDAR_CONNECTION_NOT_FOUND", "MICROSOFT_CALENDAR_NOT_FOUND"],
    hiddenStorageKey: "tarnivex:calendar-hidden:outlook",
  },
};

const OUTDATED_ACCOUNT_CODES: readonly string[] = Object.values(PROVIDER_CONFIGS).flatMap(
  ({ reauthCodes, goneCodes }) => [...reauthCodes, ...goneCodes],
);

/** Whether an error means that the list of accounts is out of date, because one has expired or is gone. */
export const isOutdatedAccountCode = (code: string): boolean => OUTDATED_ACCOUNT_CODES.includes(code);

export const isExternalCalendarProvider = (value: unknown): value is ExternalCalendarProvider =>
  value === "google" || value === "outlook";

export const externalCalendarProviderConfig = (provider: ExternalCalendarProvider) => PROVIDER_CONFIGS[provider];

const configOf = (provider: CalendarProvider) =>
  PROVIDER_CONFIGS[provider === "google_calendar" ? "google" : "outlook"];

export const calendarProviderLabel = (provider: CalendarProvider): string => configOf(provider).connectionLabel;

export const calendarAccountBrand = (provider: CalendarProvider): string => configOf(provider).accountBrand;

export const GOOGLE_CALENDAR_WEB_URL = "https://calendar.google.com/";
export const OUTLOOK_PERSONAL_CALENDAR_WEB_URL = "https://outlook.live.com/calendar/";
export const OUTLOOK_WORK_CALENDAR_WEB_URL = "https://outlook.office.com/calendar/";

export const OUTLOOK_PERSONAL_DOMAINS: ReadonlySet<string> = new Set([
  "outlook.com",
  "hotmail.com",
  "live.com",
  "msn.com",
  "passport.com",
]);

export function outlookWebCalendarUrl(accountEmail?: string | null): string {
  const domain = accountEmail?.split("@")[1]?.trim().toLowerCase() ?? "";
  return OUTLOOK_PERSONAL_DOMAINS.has(domain) ? OUTLOOK_PERSONAL_CALENDAR_WEB_URL : OUTLOOK_WORK_CALENDAR_WEB_URL;
}

export const externalCalendarWebUrl = (provider: ExternalCalendarProvider, accountEmail?: string | null): string =>
  provider === "google" ? GOOGLE_CALENDAR_WEB_URL : outlookWebCalendarUrl(accountEmail);
