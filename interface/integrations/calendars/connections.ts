import { type CalendarConnection, type CalendarProvider, calendarProviderSchema } from "@shared/integrations/calendars";
import { windowEvent } from "../../data/data-events";
import { createResource, useResource } from "../../data/resource";

export const CALENDAR_SETTINGS_HREF = "/home/settings?panel=integrations&integration=calendars";

/** In the order in which they are shown. */
export const CALENDAR_PROVIDERS: readonly CalendarProvider[] = calendarProviderSchema.options;

type Connections = readonly CalendarConnection[];

/**
 * Says that the user's calendar accounts have changed. Without a detail, their list has to be reloaded. The calendars
 * and events have to be reloaded in any case.
 */
export const [dispatchCalendarConnectionsChanged, onCalendarConnectionsChanged] = windowEvent<{ syncFromCache: true }>(
  "tarnivex:calendar-connections-changed",
);

export const calendarConnections = createResource<"me", Connections, { syncFromCache: true }>({
  keyOf: (key) => key,
  initial: [],
  read: async () => (await window.integrations.listCalendarConnections()).connections,
  changedBy: onCalendarConnectionsChanged,
});

/** The signed-in user's calendar accounts. */
export function useCalendarConnections(enabled = true) {
  const { data, ...state } = useResource(calendarConnections, enabled ? "me" : null);
  return { connections: data, ...state };
}

/** Applies a change that the service has confirmed. It has to tolerate a list that already contains it. */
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

/** The selected account if it still exists, or else the first one. */
export const resolveActiveConnection = (list: Connections, pickedId: string | null): CalendarConnection | undefined =>
  list.find(({ id }) => id === pickedId) ?? list[0];
