import type { ConnectionCalendarItem, ListCalendarEventsQuery } from "@shared/integrations/calendars";

const DEFAULT_EVENTS_PAGE_SIZE = 50;

/** The calendars of this account that the user has selected in the settings. */
export const listSelectedConnectionCalendars = async (connectionId: string): Promise<ConnectionCalendarItem[]> =>
  (await window.integrations.listConnectionCalendars(connectionId)).calendars.filter(({ selected }) => selected);

export const listConnectionCalendarEvents = (connectionId: string, query: ListCalendarEventsQuery) =>
  window.integrations.listConnectionCalendarEvents(connectionId, { pageSize: DEFAULT_EVENTS_PAGE_SIZE, ...query });
