/*
 * Turns short lists of appointments, dated relative to today, into full calendars with events for
 * two calendar providers. The tables stay constant, while calendarsOf and numberedCalendars work
 * out real dates through describe at each call, so the contents move along with the clock. Nothing
 * is stored here, so a caller who wants to keep or change events has to hold on to the result.
 * Event ids come from positions in a list and not from the contents.
 */
import {
  type CalendarEvent,
  type CalendarProvider,
  calendarEventItemSchema,
  calendarItemSchema,
} from "@shared/integrations/calendars";
import { z } from "zod";
import { addDays, dayOf } from "../day-keys";
import { newId } from "../ids";
import { inDays } from "../seeds/days";

/**
 * Adds the events to the shared calendar, so that one value holds both. Event ids repeat between
 * calendars and identify an event only together with its calendar.
 */
export const outsideCalendarSchema = calendarItemSchema.extend({ events: z.array(calendarEventItemSchema) });
type OutsideCalendar = z.infer<typeof outsideCalendarSchema>;

/**
 * These fields are spread into the event as they are, so one that is left out is missing there
 * rather than null.
 */
type Details = Pick<CalendarEvent, "description" | "location" | "meetingUrl">;

/** `day` is counted from today. `time` is "09:00-09:45", which may end on the next day, or a number of whole days. */
type Appointment = readonly [day: number, time: string | number, title: string, details?: Details];

const meet = (room: string): Details => ({ meetingUrl: `https://meet.google.com/${room}` });
const teams = (room: string): Details => ({ meetingUrl: `https://teams.microsoft.com/l/meetup-join/${room}` });

/**
 * Covers 13 weeks: with a first day of -45, the last appointment is on day -45 + 7 * 12 = 39.
 */
const weekly = (firstDay: number, time: string, title: string, details: Details): Appointment[] =>
  Array.from({ length: 13 }, (_, week) => [firstDay + 7 * week, time, title, details]);

/**
 * Holds tags and escaped characters, so it has to be treated as HTML and not as plain text.
 */
const DRY_RUN_NOTES =
  "<p>We go through the <b>whole morning</b> once.</p><ul><li>Docks &amp; locks</li><li>Rental app</li></ul><br>Bring gloves.";

/**
 * Has appointments in place of events, since a table that is built once can't hold dates that
 * depend on the day of the call.
 */
type Content = Omit<OutsideCalendar, "events"> & { appointments: readonly Appointment[] };

/** The calendars in every connected account of a provider. */
const CONTENT: Readonly<Record<CalendarProvider, readonly Content[]>> = {
  google_calendar: [
    {
      ...{ externalId: "own", name: "Maja Lindqvist", color: "#2563eb", primary: true, canEdit: true },
      appointments: [
        [-2, "09:00-09:45", "Bank: season credit"],
        [0, "11:00-11:30", "Helmet supplier, call", meet("hcl-mets-now")],
        [1, "08:30-09:00", "Keys for the north dock"],
        [1, "13:00-14:30", "City office: dock permits", { location: "Town hall, room 204" }],
        [1, "15:00-15:30", "Interview: weekend mechanic", meet("wkd-mech-anc")],
        [1, "16:00-16:15", " "],
        [4, "15:00-16:00", "Opening weekend, dry run", { location: "Fish Market", description: DRY_RUN_NOTES }],
        [9, "10:00-10:30", "Insurance review", meet("ins-ures-bik")],
        [-9, 3, "Bicycle fair in Gothenburg", { location: "Exhibition centre, hall B" }],
        [-13, "22:00-02:00", "Night ride along the quay"],
        [-19, "14:00-15:00", "Accountant: quarterly figures"],
        [-27, "10:00-12:00", "First aid course", { location: "Fire station" }],
        [-38, "09:00-10:00", "Landlord: workshop lease"],
        [16, "13:00-14:00", "Newspaper interview"],
        [24, "09:30-11:00", "Cargo bikes are delivered"],
        [37, "14:00-16:00", "Harbour association, annual meeting"],
        ...weekly(-45, "08:00-08:30", "Workshop round", meet("wrk-shop-rnd")),
      ],
    },
    {
      ...{ externalId: "family", name: "Family", color: "#d97706", canEdit: true },
      appointments: [
        [0, "17:30-18:30", "Elsa: swimming"],
        [1, 1, "Elsa’s birthday"],
        [6, "12:00-15:00", "Lunch at Grandma’s", { location: "Söderhamn" }],
        [-6, "18:00-19:30", "Parents’ evening"],
        [-16, "15:15-16:00", "Elsa: dentist"],
        [-22, "19:00-22:00", "Dinner with the neighbours"],
        [-33, "11:00-13:00", "Elsa: swimming gala"],
        [20, 2, "At the cabin"],
        [30, "19:30-21:30", "Concert in the old church"],
      ],
    },
    {
      ...{ externalId: "holidays", name: "Public holidays", color: "#059669", canEdit: false },
      appointments: [
        [12, 1, "Harbour Day"],
        [41, 1, "Lantern Night"],
      ],
    },
  ],
  microsoft_calendar: [
    {
      ...{ externalId: "own", name: "Calendar", color: "#0078d4", primary: true, canEdit: true },
      appointments: [
        [-5, "13:00-14:00", "Traffic committee", { location: "Town hall" }],
        [0, "14:00-14:45", "Tourist office: summer maps", teams("summer-maps")],
        [2, "10:00-11:00", "Ferry company: joint tickets", teams("joint-tickets")],
        [8, 2, "Mobility conference"],
        ...weekly(-43, "16:00-16:30", "City bike forum", teams("city-bike-forum")),
      ],
    },
    {
      ...{ externalId: "birthdays", name: "Birthdays", color: "#7c3aed", canEdit: false },
      appointments: [[3, 1, "Jonas’s birthday"]],
    },
  ],
};

/** Returns an event as providers send it: all-day events start at midnight in UTC and end the day after the last. */
function describe([day, time, title, details]: Appointment, index: number): CalendarEvent {
  // The first appointment of a calendar becomes event-0. Inserting one higher up in a table shifts
  // the ids of those below it.
  const event = { externalId: `event-${index}`, title, ...details };
  if (typeof time === "number") {
    // Only the day is calculated. Midnight is appended as text, so no time zone conversion can
    // move it to another day.
    const written = (days: number) => `${addDays(dayOf({ timeZone: null }), days)}T00:00:00.000Z`;
    // The end is exclusive: the fair that starts on day -9 and takes 3 days ends on day -6 and
    // covers -9, -8 and -7.
    return { ...event, allDay: true, startDate: written(day), endDate: written(day + time) };
  }
  // Two-digit hours let the times be compared as text. For "22:00-02:00" on day -13, 02:00 sorts
  // before 22:00, so the end falls on day -12. An hour written as 9:00 would sort after 10:00 and
  // break this.
  const [from = "", until = ""] = time.split("-");
  return {
    ...event,
    allDay: false,
    startDate: inDays(day, from),
    endDate: inDays(until < from ? day + 1 : day, until),
  };
}

/**
 * Takes the appointments out of the copy, so that they don't end up in the result. The position
 * that map hands to describe becomes the event id.
 */
export const calendarsOf = (provider: CalendarProvider): OutsideCalendar[] =>
  CONTENT[provider].map(({ appointments, ...calendar }) => ({ ...calendar, events: appointments.map(describe) }));

/**
 * The id is encoded so that a slash or an ampersand in it can't change the address.
 */
export const webLinkOf = (provider: CalendarProvider, eventId: string): string =>
  provider === "google_calendar"
    ? `https://calendar.google.com/calendar/event?eid=${encodeURIComponent(eventId)}`
    : `https://outlook.office.com/calendar/item/${encodeURIComponent(eventId)}`;

/** Creates calendars called "Calendar 1" and so on. Their events are spread over the first 28 days of this month. */
export function numberedCalendars(
  count: number,
  eventCount: number,
  given: readonly CalendarEvent[],
): OutsideCalendar[] {
  // The distance from today to the first of the month: on the 15th it is 1 - 15 = -14.
  const firstOfMonth = 1 - new Date().getDate();
  return Array.from({ length: count }, (_, calendar) => {
    const numbered = Array.from({ length: eventCount }, (_, index) => {
      // Hours run from 07 to 19 and shift by one per calendar, so the first event is at 07:00 in
      // the first calendar and at 08:00 in the second. Since 28 and 13 share no factor, a slot
      // repeats within a calendar only after 364 events.
      const hour = String(7 + ((index + calendar) % 13)).padStart(2, "0");
      // Every month has 28 days, so no event slips into the next one. Event 29 has index 28 and is
      // on the first again.
      return describe([firstOfMonth + (index % 28), `${hour}:00-${hour}:45`, `Event ${index + 1}`], index);
    });
    return { externalId: newId(), name: `Calendar ${calendar + 1}`, color: "#7c3aed", events: [...given, ...numbered] };
  });
}
