import { googleCalendarConnectApi, type integrationsApi, microsoftCalendarConnectApi } from "@shared/api/integrations";
import { email } from "@shared/common/fields";
import {
  type CalendarProvider,
  calendarConnectionSchema,
  type calendarConnectRequestSchema,
} from "@shared/integrations/calendars";
import { z } from "zod";
import { CALENDARS, eventsOf } from "../outside/calendar-content";
import { askConsent } from "../outside/consent";
import { Records } from "../records";
import { refuse } from "../refusal";
import { type Caller, type Handlers, serve } from "../routes";
import { tasks } from "./task-records";
import { teams } from "./team-records";

const CONNECTION_LIMIT = 10;

const storedConnectionSchema = calendarConnectionSchema
  .omit({ selectedCalendarCount: true })
  .extend({ selectedCalendarIds: z.array(z.string()) });

export const calendarAccounts = new Records("calendar-connections", storedConnectionSchema, {
  missing: "CALENDAR_CONNECTION_NOT_FOUND",
});

const show = ({ selectedCalendarIds, ...connection }: z.infer<typeof storedConnectionSchema>) => ({
  ...connection,
  selectedCalendarCount: selectedCalendarIds.length,
});

const listCalendars = (selectedIds: readonly string[]) => ({
  calendars: CALENDARS.map((calendar) => ({ ...calendar, selected: selectedIds.includes(calendar.externalId) })),
});

type CalendarOperation = Extract<keyof typeof integrationsApi.operations, `${string}Calendar${string}`>;

export const calendarHandlers: Pick<Handlers<typeof integrationsApi>, CalendarOperation> = {
  listCalendarConnections: (call) => ({ connections: calendarAccounts.list(call).map(show) }),
  disconnectCalendarConnection: calendarAccounts.delete,
  listConnectionCalendars: (call) => listCalendars(calendarAccounts.get(call).selectedCalendarIds),

  updateConnectionCalendarSelection(call) {
    const { selectedCalendarIds } = call.body;
    if (selectedCalendarIds.some((id) => !CALENDARS.some(({ externalId }) => externalId === id))) {
      return refuse(400, "CALENDAR_SELECTION_INVALID");
    }
    return listCalendars(calendarAccounts.update(call).selectedCalendarIds);
  },

  listConnectionCalendarEvents(call) {
    calendarAccounts.get(call);
    const { calendarId, timeMin, timeMax, pageToken, pageSize = 50 } = call.query;
    const events = eventsOf(calendarId, timeMin, timeMax);
    const start = Number(pageToken ?? 0);
    const end = start + pageSize;
    return { events: events.slice(start, end), nextPageToken: end < events.length ? String(end) : null };
  },

  importConnectionCalendarEvents(call) {
    calendarAccounts.get(call);
    const { calendarId, eventIds = [], importAll, timeMin, timeMax, teamId = null } = call.body;
    const team = teams.find(call.service, teamId ?? "")?.record;
    const lifeContext = team?.lifeContext ?? call.body.lifeContext ?? "personal";
    const events = eventsOf(calendarId, timeMin, timeMax).filter(
      ({ externalId }) => importAll || eventIds.includes(externalId),
    );
    const taskIds = events.map(({ title, startDate, endDate }) => {
      const dates = { startDate, dueDate: endDate ?? startDate };
      const body = { title, ...dates, lifeContext, teamId, status: "todo", priority: "medium", position: 0 } as const;
      return tasks.create({ ...call, body }).id;
    });
    return {
      importedCount: taskIds.length,
      skippedCount: Math.max(0, eventIds.length - taskIds.length),
      taskIds,
    };
  },
};

type ConnectRequest = z.infer<typeof calendarConnectRequestSchema>;

/** What each flow that is open in a browser was started with, by its state. */
const openFlows = new Map<string, ConnectRequest>();

const connecting = (provider: CalendarProvider) => ({
  connect({ body }: { body: ConnectRequest }) {
    const { redirectUri, loginHint, access = "read" } = body;
    const wishes = { scope: `calendars.${access}`, ...(loginHint && { login_hint: loginHint }) };
    const consent = askConsent(provider, redirectUri, wishes);
    openFlows.set(consent.state, body);
    return consent;
  },
  complete({ service, user, body }: Caller & { body: { state: string; code: string } }) {
    const { loginHint, access } = openFlows.get(body.state) ?? {};
    openFlows.delete(body.state);
    // The code says who agreed.
    const accountEmail = email.safeParse(body.code).data ?? user.email;
    if (loginHint && loginHint !== accountEmail) {
      return refuse(409, "CALENDAR_ACCOUNT_MISMATCH");
    }
    const own = calendarAccounts.all(service).filter((row) => row.owner === user.id);
    const known = own.find(({ record }) => record.provider === provider && record.accountEmail === accountEmail);
    const connected = { health: "active", connectedAt: new Date().toISOString(), ...(access && { access }) };
    if (known) {
      return show(calendarAccounts.change(service, known, connected));
    }
    if (own.length >= CONNECTION_LIMIT) {
      return refuse(409, "CALENDAR_CONNECTION_LIMIT");
    }
    const account = { provider, accountEmail, access: "read", supportsMeetings: true };
    const draft = { ...account, selectedCalendarIds: ["own"], ...connected };
    return show(calendarAccounts.insert(service, { owner: user.id, team: null }, draft));
  },
});

export const calendarConnectRoutes = [
  ...serve(googleCalendarConnectApi, connecting("google_calendar")),
  ...serve(microsoftCalendarConnectApi, connecting("microsoft_calendar")),
];
