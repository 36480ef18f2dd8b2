import type { ConnectionCalendarItem, ListCalendarEventsQuery } from "@shared/integrations/calendars";

const DEFAULT_EVENTS_PAGE_SIZE = 50;

/** Those that the user has chosen for this account in the settings. */
export const listSelectedConnectionCalendars = async (connectionId: string): Promise<ConnectionCalendarItem[]> =>
  (await window.integrations.listConnectionCalendars(connectionId)).calendars.filter(({ selected }) => selected);

export const listConnectionCalendarEvents = (connectionId: string, query: ListCalendarEventsQuery) =>
  window.integrations.listConnectionCalendarEvents(connectionId, { pageSize: DEFAULT_EVENTS_PAGE_SIZE, ...query });
