import type { CalendarEvent } from "@shared/integrations/calendars";
import { inDays } from "../seeds/days";

/** What any connected calendar account holds. */
export const CALENDARS = [
  { externalId: "own", name: "Maja Lindqvist", color: "#2563eb", primary: true, canEdit: true },
  { externalId: "family", name: "Family", color: "#d97706", canEdit: true },
  { externalId: "holidays", name: "Public holidays", color: "#059669", canEdit: false },
];

interface Appointment extends Pick<CalendarEvent, "title" | "location" | "meetingUrl"> {
  calendar: string;
  day: number;
  /** From when until when. Without it the whole day. */
  time?: [from: string, until: string];
}

const APPOINTMENTS: readonly Appointment[] = [
  { calendar: "own", day: -2, time: ["09:00", "09:45"], title: "Bank: season credit" },
  {
    calendar: "own",
    day: 0,
    time: ["11:00", "11:30"],
    title: "Helmet supplier, call",
    meetingUrl: meet("hcl-mets-now"),
  },
  {
    calendar: "own",
    day: 1,
    time: ["13:00", "14:30"],
    title: "City office: dock permits",
    location: "Town hall, room 204",
  },
  { calendar: "own", day: 4, time: ["15:00", "16:00"], title: "Opening weekend, dry run", location: "Fish Market" },
  { calendar: "own", day: 9, time: ["10:00", "10:30"], title: "Insurance review", meetingUrl: meet("ins-ures-bik") },
  { calendar: "family", day: 0, time: ["17:30", "18:30"], title: "Elsa: swimming" },
  { calendar: "family", day: 1, title: "Elsa’s birthday" },
  { calendar: "family", day: 6, time: ["12:00", "15:00"], title: "Lunch at Grandma’s", location: "Söderhamn" },
  { calendar: "holidays", day: 12, title: "Harbour Day" },
];

function meet(room: string): string {
  return `https://meet.google.com/${room}`;
}

function describe({ day, time, title, location, meetingUrl }: Appointment, index: number): CalendarEvent {
  return {
    externalId: `event-${index}`,
    title,
    startDate: inDays(day, time?.[0]),
    endDate: time ? inDays(day, time[1]) : inDays(day + 1),
    allDay: !time,
    ...(location && { location }),
    ...(meetingUrl && { meetingUrl, meetingProvider: "meet" as const }),
  };
}

export function eventsOf(calendarId: string, timeMin = "", timeMax = ""): CalendarEvent[] {
  const from = Date.parse(timeMin) || Number.NEGATIVE_INFINITY;
  const until = Date.parse(timeMax) || Number.POSITIVE_INFINITY;
  return APPOINTMENTS.map((appointment, index) => ({ appointment, event: describe(appointment, index) }))
    .filter(({ appointment }) => appointment.calendar === calendarId)
    .map(({ event }) => event)
    .filter(({ startDate, endDate }) => Date.parse(startDate) < until && Date.parse(endDate ?? startDate) > from);
}
