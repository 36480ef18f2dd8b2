import { upsertById } from "@shared/common/upsert";
import type { CalendarConnection, CalendarProvider } from "@shared/integrations/calendars";
import { useEffect } from "react";
import { createAccountCache } from "../../data/client-caches";
import { windowEvent } from "../../data/data-events";
import { useStaleResource } from "../../data/use-stale-resource";

export const CALENDAR_CONNECTIONS_CHANGED_EVENT = "tarnivex:calendar-connections-changed";
export const CALENDAR_CONNECTIONS_CACHE_KEY = "me";
export const CALENDAR_SETTINGS_HREF = "/home/settings?panel=integrations&integration=calendars";

type Connections = readonly CalendarConnection[];

const NONE: Connections = [];

export const calendarConnectionsCache = createAccountCache<Connections>();

/** Without `connections` every reader asks the service. */
export const [dispatchCalendarConnectionsChanged, onCalendarConnectionsChanged] = windowEvent<{
  connections?: Connections;
}>(CALENDAR_CONNECTIONS_CHANGED_EVENT);

/** The calendar accounts of the signed-in user. */
export function useCalendarConnections(enabled = true) {
  const { data, setData, isLoading, isRefreshing, hasLoaded, error, refresh } = useStaleResource({
    cache: calendarConnectionsCache,
    key: CALENDAR_CONNECTIONS_CACHE_KEY,
    initial: NONE,
    enabled,
    fetcher: async () => (await window.integrations.listCalendarConnections()).connections,
    invalidateOn: onCalendarConnectionsChanged,
    invalidationMode: "force",
    shouldHandle: (change) => !change?.connections,
  });
  useEffect(
    () => onCalendarConnectionsChanged((change) => change?.connections && setData(change.connections)),
    [setData],
  );
  return { connections: data, isLoading, isRefreshing, hasLoaded, error, refresh };
}

export function publishCalendarConnections(connections: Connections): void {
  calendarConnectionsCache.set(CALENDAR_CONNECTIONS_CACHE_KEY, connections);
  dispatchCalendarConnectionsChanged({ connections });
}

export const readCachedConnections = (): Connections =>
  calendarConnectionsCache.get(CALENDAR_CONNECTIONS_CACHE_KEY)?.value ?? NONE;

export const upsertCalendarConnection = upsertById<CalendarConnection>;

export const connectionsForProvider = (list: Connections, provider: CalendarProvider): Connections =>
  list.filter((connection) => connection.provider === provider);

export const needsCalendarReconnect = ({ health }: CalendarConnection): boolean => health === "reauth_required";
