import { type CalendarConnection, type CalendarProvider, calendarProviderSchema } from "@shared/integrations/calendars";
import { windowEvent } from "../../data/data-events";
import { createResource, useResource } from "../../data/resource";

export const CALENDAR_SETTINGS_HREF = "/home/settings?panel=integrations&integration=calendars";

/** In the order of every list of providers on screen. */
export const CALENDAR_PROVIDERS: readonly CalendarProvider[] = calendarProviderSchema.options;

type Connections = readonly CalendarConnection[];

/** Without a detail the list is read anew. Whoever holds an account's calendars or events reads those anew either way. */
export const [dispatchCalendarConnectionsChanged, onCalendarConnectionsChanged] = windowEvent<{ syncFromCache: true }>(
  "tarnivex:calendar-connections-changed",
);

export const calendarConnections = createResource<"me", Connections, { syncFromCache: true }>({
  keyOf: (key) => key,
  initial: [],
  read: async () => (await window.integrations.listCalendarConnections()).connections,
  changedBy: onCalendarConnectionsChanged,
});

/** The calendar accounts of the signed-in user. */
export function useCalendarConnections(enabled = true) {
  const { data, ...state } = useResource(calendarConnections, enabled ? "me" : null);
  return { connections: data, ...state };
}

/** Tells every reader of a change that the service has confirmed. It must be safe to apply twice. */
export function publishCalendarConnections(change: (list: Connections) => Connections): void {
  calendarConnections.commit(change);
  dispatchCalendarConnectionsChanged({ syncFromCache: true });
}

export const setConnectionSelectedCount = (list: Connections, connectionId: string, count: number): Connections =>
  list.map((connection) =>
    connection.id === connectionId ? { ...connection, selectedCalendarCount: count } : connection,
  );

export const connectionsForProvider = (list: Connections, provider: CalendarProvider): Connections =>
  list.filter((connection) => connection.provider === provider);

export const needsCalendarReconnect = ({ health }: CalendarConnection): boolean => health === "reauth_required";

/** The one that was picked while it is still there, else the first. */
export const resolveActiveConnection = (list: Connections, pickedId: string | null): CalendarConnection | undefined =>
  list.find(({ id }) => id === pickedId) ?? list[0];
