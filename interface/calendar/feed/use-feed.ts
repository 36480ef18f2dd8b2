import { useMemo } from "react";
import { type ExternalCalendarProvider, externalCalendarProviderConfig } from "../../core/calendar/providers";
import type { CalendarRange } from "../../core/calendar/range";
import { useDocumentPolling } from "../../data/polling";
import { useResource } from "../../data/resource";
import {
  connectionsForProvider,
  needsCalendarReconnect,
  useCalendarConnections,
} from "../../integrations/calendars/connections";
import { useHiddenExternalCalendars } from "./hidden-calendars";
import { groupExternalEventsByDay } from "./model";
import { externalCalendars, externalEvents, requestExternalCalendarFeedRefresh } from "./resources";

const EXTERNAL_EVENTS_POLL_MS = 60_000;

export type FeedKind = "error" | "loading" | "connect" | "reconnect" | "no-calendars" | "all-hidden" | "ready";

/** A provider's accounts, and the selected calendars of those with valid access. */
export function useExternalCalendarList(provider: ExternalCalendarProvider) {
  const config = externalCalendarProviderConfig(provider);
  const connectionsResource = useCalendarConnections();
  const connections = connectionsForProvider(connectionsResource.connections, config.connectionProvider);
  const healthy = connections.filter((connection) => !needsCalendarReconnect(connection));
  const calendarsResource = useResource(
    externalCalendars,
    healthy.length > 0 ? { config, connections: healthy } : null,
  );
  return { config, connectionsResource, connections, calendarsResource, calendars: calendarsResource.data.items };
}

/** An error is only shown if nothing was ever loaded. After that, the old data stays. */
function kindWhileUnread({ isUnavailable, hasLoaded }: { isUnavailable: boolean; hasLoaded: boolean }) {
  if (isUnavailable) {
    return "error";
  }
  return hasLoaded ? null : "loading";
}

export function useExternalCalendarFeed(provider: ExternalCalendarProvider, range: CalendarRange) {
  const { config, connectionsResource, connections, calendarsResource, calendars } = useExternalCalendarList(provider);
  const { hidden, showAll } = useHiddenExternalCalendars(provider);
  const hasCalendars = calendars.length > 0;
  const eventsResource = useResource(externalEvents, hasCalendars ? { config, calendars, range } : null, {
    refreshOnFocus: true,
  });
  useDocumentPolling(
    () => !document.hidden && eventsResource.refresh({ force: true, quiet: true }),
    EXTERNAL_EVENTS_POLL_MS,
    hasCalendars,
  );

  // Sorted once per load. Hiding a calendar then only filters.
  const { items } = eventsResource.data;
  const allByDay = useMemo(() => groupExternalEventsByDay(items, range.dayKeys), [items, range]);
  const eventsByDay = useMemo(
    () =>
      new Map(
        [...allByDay].map(([day, events]) => [day, events.filter(({ calendarKey }) => !hidden.includes(calendarKey))]),
      ),
    [allByDay, hidden],
  );

  const lapsedIds = [calendarsResource, eventsResource].flatMap(({ data }) => data.reauthConnectionIds);
  const reauth = connections.filter(
    (connection) => needsCalendarReconnect(connection) || lapsedIds.includes(connection.id),
  );

  const kind: FeedKind =
    kindWhileUnread(connectionsResource) ||
    (connections.length === 0 && "connect") ||
    (reauth.length === connections.length && "reconnect") ||
    kindWhileUnread(calendarsResource) ||
    (!hasCalendars && "no-calendars") ||
    (calendars.every(({ key }) => hidden.includes(key)) && "all-hidden") ||
    kindWhileUnread(eventsResource) ||
    "ready";

  return {
    config,
    kind,
    calendars,
    eventsByDay,
    reauth,
    showAll,
    retry() {
      void connectionsResource.refresh();
      requestExternalCalendarFeedRefresh();
    },
    error: connectionsResource.error ?? calendarsResource.error ?? eventsResource.error,
  };
}

export type ExternalCalendarFeed = ReturnType<typeof useExternalCalendarFeed>;
