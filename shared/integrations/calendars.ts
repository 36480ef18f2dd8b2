import { z } from "zod";
import { count, dateTime, email, id, text, webAddress, webAddressUpTo } from "../common/fields";
import { lifeContextSchema } from "../common/life-context";
import { limitQuerySchema } from "../common/paging";
import { MEETING_URL_MAX_LENGTH, meetingProviderSchema } from "../productivity/task-links";
import { authorizationCode, connectionHealthSchema, connectResponseSchema, textHandshake } from "./connect";

const externalId = text(1, 255);

export const calendarProviderSchema = z.enum(["google_calendar", "microsoft_calendar"]);
export type CalendarProvider = z.infer<typeof calendarProviderSchema>;

/** With "readwrite", the client can also create meetings in the account. */
export const calendarConnectionAccessSchema = z.enum(["read", "readwrite"]);

export const calendarConnectionSchema = z.object({
  id,
  provider: calendarProviderSchema,
  accountEmail: email,
  connectedAt: dateTime,
  health: connectionHealthSchema,
  selectedCalendarCount: count,
  access: calendarConnectionAccessSchema,
  supportsMeetings: z.boolean(),
});
export type CalendarConnection = z.infer<typeof calendarConnectionSchema>;
export const calendarConnectionsResponseSchema = z.object({ connections: z.array(calendarConnectionSchema) });

/** With a `loginHint`, that account is reconnected. Without one, another account is added. */
export const calendarConnectRequestSchema = textHandshake.connectRequest.extend({
  loginHint: email.optional(),
  access: calendarConnectionAccessSchema.optional(),
});
/** The requests for connecting are the same for both providers. */
export const googleCalendarConnectResponseSchema = connectResponseSchema;
export const googleCalendarCompleteRequestSchema = textHandshake.completeRequest(authorizationCode);

export const calendarItemSchema = z.object({
  externalId: z.string(),
  name: z.string(),
  primary: z.boolean().optional(),
  color: z.string().nullish(),
  canEdit: z.boolean().optional(),
});

export const connectionCalendarItemSchema = calendarItemSchema.extend({ selected: z.boolean() });
export type ConnectionCalendarItem = z.infer<typeof connectionCalendarItemSchema>;
export const connectionCalendarsResponseSchema = z.object({ calendars: z.array(connectionCalendarItemSchema) });

/** Replaces the whole selection. An empty list deselects all calendars. */
export const updateCalendarSelectionRequestSchema = z.object({ selectedCalendarIds: z.array(externalId).max(250) });

export const calendarEventItemSchema = z.object({
  externalId: z.string(),
  title: z.string(),
  description: z.string().nullish(),
  startDate: dateTime,
  endDate: dateTime.nullish(),
  allDay: z.boolean().optional(),
  location: z.string().nullish(),
  webLink: webAddress.nullish(),
  meetingUrl: webAddressUpTo(MEETING_URL_MAX_LENGTH).optional(),
  meetingProvider: meetingProviderSchema.optional(),
});
export type CalendarEvent = z.infer<typeof calendarEventItemSchema>;

export const calendarEventsResponseSchema = z.object({
  events: z.array(calendarEventItemSchema),
  nextPageToken: z.string().nullable(),
});

const isOrdered = (range: { timeMin: string; timeMax: string }) =>
  Date.parse(range.timeMin) < Date.parse(range.timeMax);
const TIME_MAX_FIRST = { path: ["timeMax"], error: "timeMax must be after timeMin" };

const pageSize = limitQuerySchema(50, 100);
/** The query parameters are sent in this order. */
const eventsQuery = {
  calendarId: externalId,
  timeMin: dateTime,
  timeMax: dateTime,
  pageToken: z.string().optional(),
};

export const listCalendarEventsQuerySchema = z.object({ ...eventsQuery, pageSize }).refine(isOrdered, TIME_MAX_FIRST);
/** The query as it is sent. Without a page size, the service chooses one. */
export const sentCalendarEventsQuerySchema = z
  .object({ ...eventsQuery, pageSize: pageSize.unwrap().optional() })
  .refine(isOrdered, TIME_MAX_FIRST);
export type ListCalendarEventsQuery = z.input<typeof listCalendarEventsQuerySchema>;

export const calendarImportRequestSchema = z
  .object({
    calendarId: externalId,
    eventIds: z.array(externalId).max(500).optional(),
    importAll: z.boolean().optional(),
    timeMin: dateTime.optional(),
    timeMax: dateTime.optional(),
    lifeContext: lifeContextSchema.optional(),
    teamId: id.nullish(),
  })
  .refine((request) => !request.teamId || request.lifeContext === undefined, {
    path: ["lifeContext"],
    error: "lifeContext is not allowed when importing to a team calendar",
  })
  .refine((request) => request.importAll || request.eventIds?.length, {
    path: ["eventIds"],
    error: "Provide eventIds or set importAll to true",
  })
  .refine((request) => !request.importAll || request.timeMin !== undefined, {
    path: ["timeMin"],
    error: "timeMin is required when importAll is true",
  })
  .refine((request) => !request.importAll || request.timeMax !== undefined, {
    path: ["timeMax"],
    error: "timeMax is required when importAll is true",
  })
  .refine(
    ({ importAll, timeMin, timeMax }) =>
      !importAll || timeMin === undefined || timeMax === undefined || isOrdered({ timeMin, timeMax }),
    TIME_MAX_FIRST,
  );
export type CalendarImportRequest = z.input<typeof calendarImportRequestSchema>;

export const calendarImportResponseSchema = z.object({
  importedCount: count,
  skippedCount: count,
  taskIds: z.array(id),
});
