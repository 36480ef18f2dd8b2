import type { CalendarProvider } from "@shared/integrations/calendars";
import { isHostWithin } from "@shared/links/https-address";
import type { Task } from "@shared/productivity/tasks";

/** The event that a task was imported from. */
export interface TaskCalendarSource {
  provider: CalendarProvider;
  url: string;
}

type Description = string | null | undefined;

const SOURCE_LINE = /^Source:[ \t]*(https?:\/\/\S+)[ \t]*$(?:\r?\n)?/im;

/** Anyone of a team can write such a line, so only the providers' own domains earn their icon. */
const PROVIDER_DOMAINS: readonly [CalendarProvider, readonly string[]][] = [
  ["google_calendar", ["google.com"]],
  [
    "microsoft_calendar",
    ["outlook.com", "office.com", "office365.com", "office365.us", "live.com", "microsoft.com", "cloud.microsoft"],
  ],
];

export const readImportSourceUrl = (description: Description): string | null =>
  description?.match(SOURCE_LINE)?.[1] ?? null;

export const stripImportSourceFromDescription = (description: Description): string =>
  description?.replace(SOURCE_LINE, "").trim() ?? "";

export const normalizeTaskDescriptionForEditing = stripImportSourceFromDescription;

export function inferCalendarProviderFromUrl(url: string): CalendarProvider | null {
  const host = URL.canParse(url) ? new URL(url).hostname : "";
  return PROVIDER_DOMAINS.find(([, domains]) => domains.some((domain) => isHostWithin(host, domain)))?.[0] ?? null;
}

export function resolveTaskCalendarSource(task: Pick<Task, "description">): TaskCalendarSource | null {
  const url = readImportSourceUrl(task.description);
  const provider = url && inferCalendarProviderFromUrl(url);
  return provider ? { provider, url } : null;
}
