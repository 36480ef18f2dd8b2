/*
 * Connects Google and Microsoft calendar accounts, lists their calendars and events, and imports
 * events as tasks. Reading goes through `calendarsIn`, which refuses a lapsed account and joins
 * the provider's fixed calendars with the added ones; `eventsIn` builds on it for both listing and
 * importing. Connecting takes two calls: `connect` stores the request in `openFlows` under its
 * state, and `complete` picks it up there. That map is held in memory only, so a restart between
 * the two calls loses the request.
 */
import { googleCalendarConnectApi, type integrationsApi, microsoftCalendarConnectApi } from "@shared/api/integrations";
import { email, id } from "@shared/common/fields";
import {
  type CalendarEvent,
  type CalendarProvider,
  calendarConnectionSchema,
  type calendarConnectRequestSchema,
} from "@shared/integrations/calendars";
import { z } from "zod";
import { midnightOf } from "../day-keys";
import { calendarsOf, outsideCalendarSchema, webLinkOf } from "../outside/calendar-content";
import { askConsent } from "../outside/consent";
import { Records } from "../records";
import { refuse } from "../refusal";
import { type Caller, type Handlers, serve } from "../routes";
import type { Service } from "../state";
import { tasks } from "./task-records";
import { teams } from "./team-records";

const CONNECTION_LIMIT = 10;

/**
 * The ids are stored and the count is left out; `show` derives it for each answer, so the two
 * can't disagree.
 */
const storedConnectionSchema = calendarConnectionSchema
  .omit({ selectedCalendarCount: true })
  .extend({ selectedCalendarIds: z.array(z.string()) });

export const calendarAccounts = new Records("calendar-connections", storedConnectionSchema, {
  missing: "CALENDAR_CONNECTION_NOT_FOUND",
});

type Account = z.infer<typeof storedConnectionSchema>;

/** Calendars that the control `addCalendars` has added to an account. All others are the same in every account. */
const addedCalendars = new Records("added-calendars", outsideCalendarSchema.extend({ id, connectionId: id }), {
  missing: "NOT_FOUND",
});

/** The events that were already imported. The key contains the account, the event and the team or life context. */
const importedEvents = new Records("imported-events", z.object({ id, key: z.string() }), { missing: "NOT_FOUND" });

const REFUSALS = {
  google_calendar: { revoked: "GOOGLE_CALENDAR_TOKEN_REVOKED", unknown: "GOOGLE_CALENDAR_NOT_FOUND" },
  microsoft_calendar: { revoked: "MICROSOFT_CALENDAR_TOKEN_REVOKED", unknown: "MICROSOFT_CALENDAR_NOT_FOUND" },
} as const;

export function refuseLapsedAccount({ health, provider }: Account): void {
  if (health !== "active") {
    refuse(409, REFUSALS[provider].revoked);
  }
}

const show = ({ selectedCalendarIds, ...connection }: Account) => ({
  ...connection,
  selectedCalendarCount: selectedCalendarIds.length,
});

/**
 * Checks the account's health first, so listing, selecting and importing all report a revoked
 * account before an unknown calendar.
 */
function calendarsIn(service: Service, account: Account) {
  refuseLapsedAccount(account);
  const added = addedCalendars.all(service).map(({ record }) => record);
  return [...calendarsOf(account.provider), ...added.filter(({ connectionId }) => connectionId === account.id)];
}

const listCalendars = (service: Service, account: Account) => ({
  calendars: calendarsIn(service, account).map(({ externalId, name, color, primary, canEdit }) => ({
    ...{ externalId, name, color, primary, canEdit },
    selected: account.selectedCalendarIds.includes(externalId),
  })),
});

/** All-day events begin and end at midnight in the user's time zone, although their dates are written in UTC. */
const momentOf = (user: Caller["user"], { allDay }: CalendarEvent, date: string) =>
  allDay ? midnightOf(user, date.slice(0, 10)) : new Date(date);

interface EventsQuery {
  calendarId: string;
  timeMin?: string | undefined;
  timeMax?: string | undefined;
}

/**
 * Returns the events of one calendar that touch the given period, sorted by start. The calendar
 * need not be selected, only known to the account.
 */
function eventsIn(call: Caller, { calendarId, timeMin = "", timeMax = "" }: EventsQuery): CalendarEvent[] {
  const account = calendarAccounts.get(call);
  const { events } =
    calendarsIn(call.service, account).find(({ externalId }) => externalId === calendarId) ??
    refuse(404, REFUSALS[account.provider].unknown);
  // A bound that can't be parsed gives NaN, which falls back to infinity and leaves that side of
  // the period open.
  const from = Date.parse(timeMin) || Number.NEGATIVE_INFINITY;
  const until = Date.parse(timeMax) || Number.POSITIVE_INFINITY;
  const at = (event: CalendarEvent, date: string) => momentOf(call.user, event, date).getTime();
  return events
    .filter((event) => {
      // Events that began earlier but reach into the period count too. For 10:00 to 12:00, an
      // event from 9:00 to 10:30 is in, one from 9:00 to 10:00 is out, and one that starts at
      // 12:00 is out. The test `start >= from` keeps an event without an end that starts exactly
      // at 10:00.
      const start = at(event, event.startDate);
      return start < until && (start >= from || at(event, event.endDate ?? event.startDate) > from);
    })
    .sort((a, b) => Date.parse(a.startDate) - Date.parse(b.startDate))
    .map((event) => ({ webLink: webLinkOf(account.provider, event.externalId), ...event }));
}

/** Adds calendars to an account and selects them. Returns their ids. */
export function addCalendars(
  service: Service,
  connectionId: string,
  calendars: z.infer<typeof outsideCalendarSchema>[],
) {
  const row = calendarAccounts.find(service, connectionId) ?? refuse(404, "CALENDAR_CONNECTION_NOT_FOUND");
  addedCalendars.insertMany(
    service,
    row,
    calendars.map((calendar) => ({ ...calendar, connectionId })),
  );
  const ids = calendars.map(({ externalId }) => externalId);
  // New ids are appended, so the user's earlier selection stays.
  calendarAccounts.change(service, row, { selectedCalendarIds: [...row.record.selectedCalendarIds, ...ids] });
  return ids;
}

/**
 * Picks the operations by their names, so a new calendar operation in the API doesn't compile
 * until it has a handler here.
 */
type CalendarOperation = Extract<keyof typeof integrationsApi.operations, `${string}Calendar${string}`>;

export const calendarHandlers: Pick<Handlers<typeof integrationsApi>, CalendarOperation> = {
  listCalendarConnections: (call) => ({ connections: calendarAccounts.list(call).map(show) }),
  disconnectCalendarConnection: calendarAccounts.delete,
  listConnectionCalendars: (call) => listCalendars(call.service, calendarAccounts.get(call)),

  updateConnectionCalendarSelection(call) {
    const { selectedCalendarIds } = call.body;
    const known = calendarsIn(call.service, calendarAccounts.get(call));
    // One unknown id refuses the whole request, and the stored selection stays as it was.
    if (selectedCalendarIds.some((calendarId) => !known.some(({ externalId }) => externalId === calendarId))) {
      return refuse(400, "CALENDAR_SELECTION_INVALID");
    }
    // Lists from the updated record, so the `selected` flags in the answer already show the new
    // choice.
    return listCalendars(call.service, calendarAccounts.update(call));
  },

  listConnectionCalendarEvents(call) {
    const { pageToken, pageSize = 50 } = call.query;
    const events = eventsIn(call, call.query);
    // The page token is simply an offset into the sorted events. With 120 events and pages of 50,
    // the tokens are "50", "100" and then null.
    const start = Number(pageToken ?? 0);
    const end = start + pageSize;
    return { events: events.slice(start, end), nextPageToken: end < events.length ? String(end) : null };
  },

  importConnectionCalendarEvents(call) {
    const { service, user } = call;
    const { calendarId, eventIds = [], importAll, teamId = null } = call.body;
    // The team's life context wins over the one in the request, so a team's task can't end up in
    // another context.
    const lifeContext = teams.find(service, teamId ?? "")?.record.lifeContext ?? call.body.lifeContext ?? "personal";
    // Ids that the calendar doesn't have are dropped here and appear in neither count. Of three
    // ids, with one unknown and one already imported, the answer is 1 imported and 1 skipped.
    const asked = eventsIn(call, call.body).filter(({ externalId }) => importAll || eventIds.includes(externalId));
    // For a team the key holds its id instead of the life context, so an event can be imported
    // once privately per context and once into each team. JSON keeps the parts apart whatever
    // characters they contain.
    const keyOf = ({ externalId }: CalendarEvent) =>
      JSON.stringify([call.id, calendarId, externalId, teamId ?? lifeContext]);
    const known = new Set(importedEvents.all(service).map(({ record }) => record.key));
    const taskIds = asked
      .filter((event) => !known.has(keyOf(event)))
      .map((event) => {
        // An all-day event on 2025-04-06 is due at 2025-04-05T11:00:00.000Z for a user in
        // Pacific/Auckland, where that day begins.
        const task = {
          title: event.title.trim() || "(No title)",
          description: event.webLink ? `Source: ${event.webLink}` : null,
          dueDate: momentOf(user, event, event.startDate).toISOString(),
        };
        const body = { ...task, lifeContext, teamId, status: "todo", priority: "medium", position: 0 } as const;
        const created = tasks.create({ ...call, body });
        // Recorded only after the task exists: if creating it is refused, the event can be
        // imported later.
        importedEvents.insert(service, { owner: user.id, team: null }, { key: keyOf(event) });
        return created.id;
      });
    return { importedCount: taskIds.length, skippedCount: asked.length - taskIds.length, taskIds };
  },
};

type ConnectRequest = z.infer<typeof calendarConnectRequestSchema>;

/** The requests of users who are connecting an account in the browser, by the `state` that the provider sends back. */
const openFlows = new Map<string, ConnectRequest>();

const connecting = (provider: CalendarProvider) => ({
  connect({ body }: { body: ConnectRequest }) {
    // The default "read" only affects the scope that is asked for. `openFlows` keeps the request
    // as it came, so `complete` can tell whether an access was chosen.
    const { redirectUri, loginHint, access = "read" } = body;
    const wishes = { scope: `calendars.${access}`, ...(loginHint && { login_hint: loginHint }) };
    const consent = askConsent(provider, redirectUri, wishes);
    openFlows.set(consent.state, body);
    return consent;
  },
  complete({ service, user, body }: Caller & { body: { state: string; code: string } }) {
    const { loginHint, access } = openFlows.get(body.state) ?? {};
    openFlows.delete(body.state);
    // `agreeAt` uses the email address of the account as the code.
    const accountEmail = email.safeParse(body.code).data ?? user.email;
    if (loginHint && loginHint !== accountEmail) {
      return refuse(409, "CALENDAR_ACCOUNT_MISMATCH");
    }
    const own = calendarAccounts.all(service).filter((row) => row.owner === user.id);
    const known = own.find(({ record }) => record.provider === provider && record.accountEmail === accountEmail);
    // `access` is included only if it was chosen, so that reconnecting without a choice keeps the
    // access the account had.
    const connected = { health: "active", connectedAt: new Date().toISOString(), ...(access && { access }) };
    // A known account is renewed before the limit is checked, so a user who already has 10
    // accounts can still reconnect one of them.
    if (known) {
      return show(calendarAccounts.change(service, known, connected));
    }
    if (own.length >= CONNECTION_LIMIT) {
      return refuse(409, "CALENDAR_CONNECTION_LIMIT");
    }
    const account = { provider, accountEmail, access: "read", supportsMeetings: true };
    // `connected` comes last, so that a chosen access replaces "read". A new account starts with
    // the calendar "own" selected.
    const draft = { ...account, selectedCalendarIds: ["own"], ...connected };
    return show(calendarAccounts.insert(service, { owner: user.id, team: null }, draft));
  },
});

export const calendarConnectRoutes = [
  ...serve(googleCalendarConnectApi, connecting("google_calendar")),
  ...serve(microsoftCalendarConnectApi, connecting("microsoft_calendar")),
];
