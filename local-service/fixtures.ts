/*
 * Supplies values for requests to the service's operations and prepares the state those requests
 * need. The entries of PLACES, FIELDS and ARGUMENTS are functions of a Ground, so they run when a
 * value is needed and can first reconnect an account, create a record or start a call. PLACES is
 * spread into FIELDS, and some entries of ARGUMENTS read FIELDS in turn. The tables at the end
 * hold plain text: the error codes of expected refusals, and the reasons why repeating certain
 * writes is acceptable.
 */
import { randomSecret } from "./accounts";
import { calendarAccounts } from "./domains/calendars";
import { discordDestinations, issueSlackLinkToken, slackAccount, slackDestinations } from "./domains/chat-destinations";
import { drives } from "./domains/cloud-connections";
import { figmaAccount } from "./domains/figma";
import { inviteToImpersonate } from "./domains/impersonation";
import { requestConsent, zaps } from "./domains/outside-apps";
import { tasks } from "./domains/task-records";
import { askToJoin } from "./domains/team-admission";
import { calls, channels, invitations } from "./domains/team-records";
import { warnUser } from "./domains/trust-safety";
import { ITEMS, linkTo } from "./outside/github-content";
import { toolLinks } from "./outside/work-tool";
import {
  ASANA_MAPPING,
  ASANA_PROJECT,
  NOTION_DATABASE,
  NOTION_MAPPING,
  TRELLO_BOARD,
  TRELLO_MAPPING,
} from "./outside/work-tool-content";
import { collections } from "./records";
import { inDays } from "./seeds/days";
import { AIKO, findPerson, findTeamNamed, HARBOUR_CYCLES, JONAS, MAJA, SPRING_LAUNCH } from "./seeds/people";
import { findTaskTitled, TASK_WITH_CODE, TASK_WITH_MEETING } from "./seeds/task-links";
import type { Service } from "./state";

/** What the functions below work with. `newId` creates a record in a collection such as "/tasks". */
export interface Ground {
  /**
   * The functions below read and change its collections directly, without sending a request.
   */
  service: Service;
  /**
   * The values fill the placeholders of the collection's path in order, such as a team's id for
   * "/teams/:teamId/routines". The result arrives as a promise and has to be awaited before it
   * goes into another list of values.
   */
  newId: (collection: string, values?: unknown[]) => Promise<unknown>;
}

const teamNamed = ({ service }: Ground, name: string) => findTeamNamed(service, name).id;
/**
 * Asks for a separate task on each use. A request with both taskId and predecessorId therefore
 * gets two different tasks, and no task has to precede itself.
 */
const task = ({ newId }: Ground) => newId("/tasks");

/** Connects Figma again, because an earlier request may have disconnected it. */
function figmaAddress({ service }: Ground, path: string): string {
  // Connects for the user alone, without a team. This happens before the address is returned, so
  // the connection exists by the time a request can use the address.
  figmaAccount.complete({ service, user: findPerson(service, MAJA), team: null });
  return `https://www.figma.com/${path}`;
}

/** Connects Slack again and removes all destinations, because earlier requests may have changed them. */
function freeSlackChannel({ service }: Ground): string {
  // Uses the same team as teamId in PLACES, so the connection belongs to the team that requests
  // name in their path.
  slackAccount.complete({ service, user: findPerson(service, MAJA), team: findTeamNamed(service, SPRING_LAUNCH) });
  // Goes through the destinations of the whole service, not only those of the connected team, so
  // that none is left that uses the channel returned below.
  for (const row of slackDestinations.all(service)) {
    slackDestinations.remove(service, row);
  }
  return "C01GENERAL";
}

/**
 * Values for placeholders in paths for which no record can be created. A name with a domain, such as
 * "zapier.subscriptionId", is only for requests of that domain.
 */
export const PLACES: Readonly<Record<string, (ground: Ground) => unknown>> = {
  // The helpers for calls and completed routines use this team too. Their records would not belong
  // to the team in the path if only one of these places were changed.
  teamId: (ground) => teamNamed(ground, SPRING_LAUNCH),
  rootTeamId: (ground) => teamNamed(ground, HARBOUR_CYCLES),
  // Has to be somebody other than the user who sends the requests: blocking or reporting oneself,
  // for example, is refused with 400.
  userId: ({ service }) => findPerson(service, JONAS).id,
  role: () => "org_admin",
  "discord.destinationId": ({ service }) => discordDestinations.all(service)[0]?.record.id,
  "asana.projectGid": () => ASANA_PROJECT.projectGid,
  "oauthProvider.requestId": ({ service }) => requestConsent(service, 600).replace(/.*=/, ""),
  "trustSafety.warningId": ({ service }) => warnUser(service, findPerson(service, MAJA).id, "Spam").id,
  "zapier.subscriptionId": ({ service }) => zaps.all(service)[0]?.record.id,
};

/** Values for fields of a request that can't be derived from its schema. */
export const FIELDS: Readonly<Record<string, (ground: Ground) => unknown>> = {
  ...PLACES,
  taskId: task,
  predecessorId: task,
  "approvals.subjectId": task,
  "approvals.approverUserIds": ({ service }) => findPerson(service, MAJA).id,
  "asana.mapping": () => ASANA_MAPPING,
  "discord.webhookUrl": () => `https://discord.com/api/webhooks/1/${randomSecret()}`,
  "figma.url": (ground) => figmaAddress(ground, "design/abcdefghij/Opening-hours"),
  "githubIntegration.url": () => ITEMS[0]?.url,
  "integrations.calendarId": () => "own",
  "integrations.connectionId": ({ service }) => drives.all(service)[0]?.record.id,
  "integrations.timeMin": () => inDays(0),
  "integrations.timeMax": () => inDays(7),
  "notifications.ids": ({ newId }) => newId("/notifications"),
  "notion.dataSourceId": () => NOTION_DATABASE.dataSourceId,
  "notion.mapping": () => NOTION_MAPPING,
  "oauthProvider.teamIds": (ground) => teamNamed(ground, SPRING_LAUNCH),
  "slack.token": ({ service }) => issueSlackLinkToken(service),
  "slack.channelId": freeSlackChannel,
  "tasks.url": () => "https://meet.google.com/abc-defg-hij",
  "trello.boardId": () => TRELLO_BOARD.boardId,
  "trello.mapping": () => TRELLO_MAPPING,
  "trustSafety.subjectId": ({ service }) => findPerson(service, JONAS).id,
};

/**
 * The team is stored on the row, not in the record. Returns undefined if the team has no
 * invitation, so a missing one shows up only when the request is sent.
 */
const inviteCode = (ground: Ground, team: string) =>
  invitations.all(ground.service).find((row) => row.team === teamNamed(ground, team))?.record.inviteCode;

function joinRequest(ground: Ground): unknown[] {
  const team = teamNamed(ground, "Front desk");
  // Files Aiko's request right before it is needed, so approving and declining don't depend on a
  // request left over from the other. The result has the order of the path: the team's id, then
  // the request's id.
  return [team, askToJoin(ground.service, findPerson(ground.service, AIKO), team).id];
}

/**
 * Returns a function for the given path prefix, so that one implementation serves personal and
 * team routines. For a team, the result is the ids of team, routine and completion; for a user, it
 * is only the last two.
 */
const completion =
  (prefix: string) =>
  async (ground: Ground): Promise<unknown[]> => {
    const team = prefix ? [teamNamed(ground, SPRING_LAUNCH)] : [];
    // The routine has to exist before it can be completed. Its id is added to the list, which then
    // fills both placeholders of the path in the next step.
    const routine = [...team, await ground.newId(`${prefix}/routines`, team)];
    return [...routine, await ground.newId(`${prefix}/routines/:routineId/complete`, routine)];
  };

/** Makes a task and its item in a work tool contradict each other. */
const conflict =
  (tool: "asana" | "notion" | "trello") =>
  ({ service }: Ground): unknown[] => {
    // Finds the collection by its name, such as "trello-bindings". If there is none, the empty
    // list matches no link, and the error below is thrown.
    const bindings = collections.get(`${tool}-bindings`)?.all(service) ?? [];
    // toolLinks isn't limited to one tool, so a link is accepted only if its binding is among
    // those of the tool in question.
    const link = toolLinks
      .all(service)
      .find(({ record }) => bindings.some((row) => row.record.id === record.bindingId));
    if (!link) {
      // Stops here with a clear message, because otherwise the request would be sent without an id
      // and fail in a way that is harder to explain.
      throw new Error(`No task is linked with ${tool}`);
    }
    // Only the link gets marked with the time of a conflict. The contents of the task and of the
    // item aren't edited here.
    const { id, bindingId } = toolLinks.change(service, link, { conflictSince: new Date().toISOString() });
    // Notion's operation also takes the id of the binding, between the team and the link. The
    // result therefore has four entries for Notion and three for Asana and Trello.
    return [link.team, ...(tool === "notion" ? [bindingId] : []), id, "keep_tarnivex"];
  };

/** Starts a call in the second voice room, because the first one is needed for "startCall". */
function call(ground: Ground): unknown[] {
  const [owner, team] = [findPerson(ground.service, MAJA).id, teamNamed(ground, SPRING_LAUNCH)];
  const startedAt = new Date().toISOString();
  // Looks for the room by name, whereas "teams:startCall" takes the first channel of the kind
  // "voice". The two must stay different rooms, or this call would occupy the one that startCall
  // needs.
  const channelId = channels.all(ground.service).find(({ record }) => record.name === "leads")?.record.id;
  const draft = { channelId, status: "active", mode: "voice", startedByUserId: owner, startedAt };
  // Inserts the call directly instead of using the operation that starts calls. Each of the four
  // operations that use this function gets a call of its own, so ending one doesn't take it away
  // from the others.
  return [team, calls.insert(ground.service, { owner, team }, draft).id];
}

/** A meeting needs a task with a time of day, and a calendar that the client may change. */
function meeting({ service }: Ground): unknown[] {
  // Removes meeting links that an earlier request may have added, so the task starts without one
  // each time.
  const task = tasks.change(service, findTaskTitled(service, TASK_WITH_MEETING), { meetingLinks: [] });
  // No team is returned, although "tasks:createTeamMeeting" uses this function too: these are only
  // the last arguments, and teamId is among the values in PLACES.
  return [task.id, { connectionId: calendarAccounts.all(service)[0]?.record.id }];
}

/** Links the item again, because an earlier request may have disconnected GitHub, which deletes all links. */
function githubLink({ service }: Ground): unknown[] {
  const [task, item] = [findTaskTitled(service, TASK_WITH_CODE), ITEMS[0]];
  // Replaces the whole list, so repeated calls don't pile up links and the new one is at index 0.
  const { githubLinks } = tasks.change(service, task, { githubLinks: item ? [linkTo(item)] : [] });
  // The task is a row here, so its id is in the record. The link's id is read from the changed
  // record, because that is the one the service has stored.
  return [task.record.id, githubLinks[0]?.id];
}

function impersonation({ service }: Ground): unknown[] {
  // The order matters: the first person is the one who impersonates, and the second is the one who
  // is impersonated.
  const [staff, target] = [MAJA, JONAS].map((email) => findPerson(service, email));
  const link = staff && target && inviteToImpersonate(service, staff, target, 60);
  // Turns the query of the link into the request's body: a link that ends in "?a=1&b=2" gives { a:
  // "1", b: "2" }. The body therefore follows the link if its parameters change.
  return [Object.fromEntries(new URL(link ?? "").searchParams)];
}

/** The last arguments of operations for which the values above aren't enough. */
export const ARGUMENTS: Readonly<Record<string, (ground: Ground) => unknown[] | Promise<unknown[]>>> = {
  "asana:resolveConflict": conflict("asana"),
  "notion:resolveConflict": conflict("notion"),
  "trello:resolveConflict": conflict("trello"),
  "routines:removeCompletion": completion(""),
  "routines:removeCompletionForTeam": completion("/teams/:teamId"),
  "figma:addSource": (ground) => [{ url: figmaAddress(ground, "files/team/12345") }],
  "figma:teamAddSource": (ground) => [{ url: figmaAddress(ground, "files/team/12345") }],
  "githubIntegration:unlinkFromTask": githubLink,
  "impersonation:exchange": impersonation,
  "tasks:createMeeting": meeting,
  "tasks:createTeamMeeting": meeting,
  "teams:join": (ground) => [teamNamed(ground, "City bike forum"), { lifeContext: "business" }],
  "teams:transferOwnership": (ground) => [teamNamed(ground, "Sunday riders"), { newOwnerId: FIELDS.userId?.(ground) }],
  "teams:appointOwner": (ground) => [teamNamed(ground, "Opening weekend"), { userId: FIELDS.userId?.(ground) }],
  "teams:delete": (ground) => [teamNamed(ground, "Front desk")],
  "teams:addMember": (ground) => [teamNamed(ground, "Front desk"), { userId: FIELDS.userId?.(ground) }],
  "teams:updateMember": () => [{ role: "manager" }],
  // Leaves it. Afterwards, the user can't see the private team any more.
  "teams:removeMember": (ground) => [teamNamed(ground, "Winter storage"), findPerson(ground.service, MAJA).id],
  "teams:updateGuestGrants": async ({ service, newId }) => [
    findPerson(service, AIKO).id,
    { channelIds: [await newId("/teams/:teamId/channels")], taskIds: [], projectIds: [] },
  ],
  "teams:approveJoinRequest": joinRequest,
  "teams:declineJoinRequest": joinRequest,
  "teams:previewInvitation": (ground) => [inviteCode(ground, "Quay runners")],
  "teams:acceptInvitation": (ground) => [{ code: inviteCode(ground, "Quay runners") }],
  "teams:declineInvitation": (ground) => [{ code: inviteCode(ground, "Old Harbour traders") }],
  "teams:startCall": ({ service }) => [
    channels.all(service).find(({ record }) => record.kind === "voice")?.record.id,
    { mode: "voice" },
  ],
  "teams:getCall": call,
  "teams:joinCall": call,
  "teams:leaveCall": call,
  "teams:endCall": call,
};

/** Operations that the service is expected to refuse, with the error's code. */
export const REFUSALS: Readonly<Record<string, string>> = {
  // The desktop client doesn't use these, so the local service doesn't have them.
  "notificationDelivery:registerPushDevice": "NOT_FOUND",
  "notificationDelivery:unregisterPushDevice": "NOT_FOUND",
  "notificationDelivery:getNotificationPrefs": "NOT_FOUND",
  "notificationDelivery:updateNotificationPrefs": "NOT_FOUND",
};

/** Writes that fail or add something when they are repeated, and why that is right or doesn't matter. */
export const REPEATED: Readonly<Record<string, string>> = {
  "automations:testRule": "Whoever presses again wants another test.",
  "habits:addCheckIn": "After an error, the client looks whether the check-in exists.",
  "habits:addCheckInForTeam": "After an error, the client looks whether the check-in exists.",
  "impersonation:exchange": "The link in the browser works only once.",
  "integrations:linkDriveFileToLibrary": "Files that are linked already are left out.",
  "oauthProvider:approve": "Only the lost answer leads back to the app, so the user has to start there again.",
  "oauthProvider:deny": "A request that has expired counts as denied.",
  "routines:complete": "Only the latest completion of a day counts.",
  "routines:completeForTeam": "Only the latest completion of a day counts.",
  "slack:completeAccountLink": "The link from Slack works only once.",
  "teams:addChannelMessageReaction": "The second press takes the reaction back.",
  "teams:addMember": "No screen uses it.",
  "teams:join": "Whoever is a member already counts as joined.",
  "teams:revokeInvitation": "The user is told that it is no longer pending.",
  "teams:startCall": "The user is told to join the call.",
  "templates:apply": "The client looks for what the template has created.",
  "templates:applyForTeam": "The client looks for what the template has created.",
  "uploads:toTeam": "Files whose names exist already are left out.",
};
