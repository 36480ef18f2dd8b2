/*
 * Offers calls that steer the local service from outside: they change its state, fill it with data
 * and read back what it did. Each handler of controls works directly on the service that serve
 * passes in, without the checks of a domain unless it calls a domain function. People are mostly
 * named by email, which userId turns into an id, and record types by name, which findCollection
 * looks up. Calls that add or affect several things tend to answer with their ids or count.
 */
import { findByEmail, tokens } from "./accounts";
import { controlsApi } from "./controls";
import { addCalendars } from "./domains/calendars";
import { issueSlackLinkToken } from "./domains/chat-destinations";
import { inviteToImpersonate } from "./domains/impersonation";
import { notify } from "./domains/notifications";
import { requestConsent } from "./domains/outside-apps";
import { replyAsStaff } from "./domains/support";
import { addSilentSeats } from "./domains/team-calls";
import { warnUser } from "./domains/trust-safety";
import { publishUpdate, ruleUpdates } from "./domains/updates";
import { runMinute } from "./minute-timer";
import { numberedDrafts } from "./numbered";
import { numberedCalendars } from "./outside/calendar-content";
import { agreeAt } from "./outside/consent-answers";
import { collections } from "./records";
import { refuse } from "./refusal";
import { serve } from "./routes";
import { seedLargeCompany } from "./seeds/large-company";
import { seedManyMembers } from "./seeds/many-members";
import { seedManyTasks } from "./seeds/many-tasks";
import { findPerson, MAJA } from "./seeds/people";
import type { Service } from "./state";

/**
 * An unknown email ends the call with a 404, so handlers can use the result without checking it.
 */
const userId = (service: Service, email: string) => findByEmail(service, email)?.id ?? refuse(404, "NOT_FOUND");

/**
 * Without an email, returns the tokens of all users.
 */
function tokensOf(service: Service, kind: "access" | "refresh", email: string | undefined) {
  const owner = email && userId(service, email);
  return tokens.all(service).filter((row) => row.record.kind === kind && (!owner || row.owner === owner));
}

const findCollection = (name: string) => collections.get(name) ?? refuse(404, "NOT_FOUND", { collection: name });

const idsOf = (records: readonly { id: string }[]) => ({ ids: records.map(({ id }) => id) });

export const controls = serve(controlsApi, {
  expireAccessTokens({ service, body }) {
    const found = tokensOf(service, "access", body.email);
    for (const row of found) {
      // Leaves the token in place with an expiry of now, whereas revokeRefreshTokens removes its
      // tokens.
      tokens.change(service, row, { expiresAt: new Date().toISOString() });
    }
    return { count: found.length };
  },
  revokeRefreshTokens({ service, body }) {
    const found = tokensOf(service, "refresh", body.email);
    for (const row of found) {
      tokens.remove(service, row);
    }
    return { count: found.length };
  },
  interfere({ service, body }) {
    // Interferences add up over several calls until letBe clears them all.
    service.interferences.push(body);
    return {};
  },
  letBe({ service }) {
    service.interferences = [];
    return {};
  },
  // Only looks at the held calls, so it can be asked repeatedly before a release.
  countHeld: ({ service }) => ({ count: service.held.length }),
  release({ service }) {
    // Empties the list before going on, so that anything held again in the meantime waits for the
    // next release. The order is reversed: what was held as A, B, C goes on as C, B, A.
    const held = service.held.splice(0).reverse();
    for (const goOn of held) {
      goOn();
    }
    return { count: held.length };
  },
  silenceStreams: ({ service }) => ({ count: service.streams.silence() }),
  cutStreams: ({ service }) => ({ count: service.streams.cut() }),
  sendEvent: ({ service, body }) => ({
    count: service.streams.send(userId(service, body.email), body.event),
  }),
  // Without an email, the last mail to anyone. Null if there is none.
  lastMail: ({ service, body }) =>
    service.mails.findLast(({ to }) => body.email === undefined || to === body.email) ?? null,
  requests: ({ service }) => service.seen,
  owned({ service, body: { collection, email } }) {
    const rows = findCollection(collection).all(service);
    // Goes by owner alone, so records that teammates own aren't included.
    return rows.filter(({ owner }) => owner === userId(service, email)).map(({ record }) => ({ ...record }));
  },
  add({ service, body: { collection, email, teamId = null, record } }) {
    // Looked up before the insert, so an unknown email adds nothing.
    const owner = userId(service, email);
    return { ...findCollection(collection).insert(service, { owner, team: teamId }, record) };
  },
  addMany({ service, body: { collection, email, teamId = null, count, record, stepMs } }) {
    const place = { owner: userId(service, email), team: teamId };
    // The ids come back in the order of the inserted records.
    return idsOf(findCollection(collection).insertMany(service, place, numberedDrafts(record, count, stepMs)));
  },
  // Here the step between the numbered drafts is fixed at 1000, where addMany lets the caller
  // choose it.
  notify: ({ service, body: { email, count, notification } }) =>
    idsOf(notify(service, { to: [userId(service, email)] }, numberedDrafts(notification, count, 1000))),
  runMinute({ service, body }) {
    // Calls the imported function, not this handler, as the other handlers that share a name with
    // an import do. The given time replaces the clock, so work that is due later can run at once.
    runMinute(service, new Date(body.at));
    return {};
  },
  addTasks({ service, body: { email, count, teamId = null, lifeContext, positionStep, record } }) {
    const place = { owner: userId(service, email), team: teamId };
    // `record` comes last, so its own lifeContext would win over the separate one.
    seedManyTasks(service, place, count, { lifeContext, ...record }, positionStep);
    return { count };
  },
  addMembers: ({ service, body }) => idsOf(seedManyMembers(service, body.teamId, body.count)),
  addLargeCompany: ({ service, body }) => ({ id: seedLargeCompany(service, userId(service, body.email)) }),
  addCalendars: ({ service, body: { connectionId, count, events, numberedEvents } }) => ({
    ids: addCalendars(service, connectionId, numberedCalendars(count, numberedEvents, events)),
  }),
  // The mode stays in force until another call sets it.
  setMedia({ service, body }) {
    service.media.mode = body.mode;
    return {};
  },
  cutMedia({ service, body }) {
    service.media.cut(userId(service, body.email));
    return {};
  },
  addSilentSeats({ service, body }) {
    addSilentSeats(service, body.callId, body.userIds);
    return {};
  },
  // Answers as the given email, or else as the login_hint in the address, or else as MAJA.
  consent: ({ body: { address, email } }) => ({
    link: agreeAt(address, email ?? new URL(address).searchParams.get("login_hint") ?? MAJA),
  }),
  impersonate: ({ service, body: { staff, target, seconds } }) => ({
    link: inviteToImpersonate(service, findPerson(service, staff), findPerson(service, target), seconds),
  }),
  warn: ({ service, body }) => warnUser(service, userId(service, body.email), body.reason),
  replyAsStaff({ service, body }) {
    replyAsStaff(service, body.ticketId, body.body);
    return {};
  },
  requestConsent: ({ service, body }) => ({ link: requestConsent(service, body.seconds) }),
  // Every call issues a token of its own for the link.
  slackLink: ({ service }) => ({ link: `tarnivex://integrations/slack/link?token=${issueSlackLinkToken(service)}` }),
  ruleUpdates: ({ service, body }) => ruleUpdates(service, body),
  publishUpdate({ service, body }) {
    publishUpdate(service, body);
    return {};
  },
  // Reaches a record by its id, whoever owns it. The spread returns a copy of the changed record.
  change: ({ service, body: { collection, id, changes } }) => ({
    ...findCollection(collection).changeById(service, id, changes),
  }),
  // Applies the same changes to every record of the collection, across all owners and teams.
  changeAll({ service, body: { collection, changes } }) {
    const records = findCollection(collection);
    for (const { record } of records.all(service)) {
      records.changeById(service, record.id, changes);
    }
    return {};
  },
});
