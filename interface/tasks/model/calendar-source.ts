import type { CalendarProvider } from "@shared/integrations/calendars";
import { isHostWithin } from "@shared/links/https-address";

/** The calendar event from which a task was imported. */
export interface TaskCalendarSource {
  provider: CalendarProvider;
  url: string;
}

type Description = string | null | undefined;

const SOURCE_LINES = /^Source:[ \t]*(https?:\/\/\S+)[ \t]*$(?:\r?\n)?/gim;

/** Any team member can write such a line. So a provider's icon is only shown for its own domains. */
const PROVIDER_DOMAINS: readonly [CalendarProvider, readonly string[]][] = [
  ["google_calendar", ["google.com"]],
  [
    "microsoft_calendar",
    ["outlook.com", "office.com", "office365.com", "office365.us", "live.com", "microsoft.com", "cloud.microsoft"],
  ],
];

/** The same companies also host documents, which people note as the source of a task. */
const isOfCalendar = ({ hostname, pathname }: URL) =>
  /^(calendar|outlook)\./.test(hostname) || pathname.startsWith("/calendar/");

/** Null if no line has the link to an event. People write such lines too, and have to see them. */
export const readImportSourceUrl = (description: Description): string | null =>
  resolveTaskCalendarSource({ description })?.url ?? null;

export function stripImportSourceFromDescription(description: Description): string {
  const eventUrl = readImportSourceUrl(description);
  return description?.replace(SOURCE_LINES, (line, url) => (url === eventUrl ? "" : line)).trim() ?? "";
}

export const normalizeTaskDescriptionForEditing = stripImportSourceFromDescription;

export function inferCalendarProviderFromUrl(url: string): CalendarProvider | null {
  const address = URL.parse(url);
  const host = address && isOfCalendar(address) ? address.hostname : "";
  return PROVIDER_DOMAINS.find(([, domains]) => domains.some((domain) => isHostWithin(host, domain)))?.[0] ?? null;
}

/** The panel saves the event's link below what the user writes, so the last one counts. */
export function resolveTaskCalendarSource({ description }: { description: Description }): TaskCalendarSource | null {
  const urls = [...(description?.matchAll(SOURCE_LINES) ?? [])].map(([, url = ""]) => url);
  const url = urls.findLast(inferCalendarProviderFromUrl);
  const provider = url && inferCalendarProviderFromUrl(url);
  return provider ? { provider, url } : null;
}
