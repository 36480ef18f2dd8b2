import type { Notification, NotificationType } from "../teams/notifications";
import { pathReader } from "./path-reader";
import {
  buildPersonalGoalHref,
  buildPersonalHabitHref,
  buildPersonalRoutineHref,
  buildTeamGoalHref,
  buildTeamHabitHref,
  buildTeamRoutineHref,
} from "./personal-items";
import {
  buildTeamChannelCallHref,
  buildTeamChannelMessageHref,
  buildTeamJoinRequestsHref,
  companyApprovalsHref,
  companyAutomationsHref,
  inviteHref,
  personalTaskHref,
  teamHref,
  teamNoteHref,
  teamsHref,
  teamTaskHref,
} from "./routes";

export type LinkedNotification = Pick<Notification, "type"> & Partial<Pick<Notification, "metadata" | "actionUrl">>;

/** The route that a notification opens, or null. */
export function resolveNotificationHref({ type, metadata = {}, actionUrl }: LinkedNotification): string | null {
  const target = readTarget(metadata);
  const address = actionUrl?.trim() ?? "";
  return (
    (type === "mention" && resolveMentionHref(target, address)) ||
    ITEM_HREFS[type]?.(target) ||
    (address.startsWith("/home/") && address) ||
    (target.inviteCode && inviteHref(target.inviteCode)) ||
    HREFS[type]?.(target) ||
    (target.source === "call_started" && callHref(target)) ||
    null
  );
}

const TARGET_KEYS = [
  "source",
  "teamId",
  "channelId",
  "messageId",
  "taskId",
  "noteId",
  "inviteCode",
  "habitId",
  "goalId",
  "routineId",
  "rootTeamId",
  "approvalId",
  "ruleId",
] as const;

/** The ids in a notification. The service only sends those that apply. */
type Target = Partial<Record<(typeof TARGET_KEYS)[number], string>>;
type Resolve = (target: Target) => string | undefined;

function readTarget(metadata: Readonly<Record<string, unknown>>): Target {
  const target: Target = {};
  for (const key of TARGET_KEYS) {
    const value = metadata[key];
    if (typeof value === "string" && value !== "") {
      target[key] = value;
    }
  }
  return target;
}

const taskHref: Resolve = ({ teamId, taskId }) =>
  taskId && (teamId ? teamTaskHref(teamId, taskId) : personalTaskHref(taskId));

const callHref: Resolve = ({ teamId, channelId }) => teamId && channelId && buildTeamChannelCallHref(teamId, channelId);

const channelHref: Resolve = ({ teamId, channelId, messageId }) =>
  teamId && channelId && buildTeamChannelMessageHref(teamId, channelId, messageId);

const approvalHref: Resolve = ({ rootTeamId, approvalId }) =>
  rootTeamId && companyApprovalsHref(rootTeamId, approvalId);

const goalHref: Resolve = ({ teamId, goalId }) =>
  goalId && (teamId ? buildTeamGoalHref(teamId, goalId) : buildPersonalGoalHref(goalId));

const habitHref: Resolve = ({ teamId, habitId }) =>
  habitId && (teamId ? buildTeamHabitHref(teamId, habitId) : buildPersonalHabitHref(habitId));

const routineHref: Resolve = ({ teamId, routineId }) =>
  routineId && (teamId ? buildTeamRoutineHref(teamId, routineId) : buildPersonalRoutineHref(routineId));

/** These have priority over the `actionUrl`, which may only name the list. */
const ITEM_HREFS: Readonly<Partial<Record<NotificationType, Resolve>>> = {
  habit_reminder: habitHref,
  goal_reminder: goalHref,
  routine_due: routineHref,
  routine_reminder: routineHref,
};

/** Types that are missing here only open their `actionUrl`. */
const HREFS: Readonly<Partial<Record<NotificationType, Resolve>>> = {
  team_invite: ({ teamId }) => teamId && teamHref(teamId),
  team_deleted: () => teamsHref,
  team_join_request: ({ teamId }) => teamId && buildTeamJoinRequestsHref(teamId),
  team_join_approved: ({ teamId }) => (teamId ? teamHref(teamId) : teamsHref),
  team_join_declined: () => teamsHref,
  task_assigned: taskHref,
  task_due: taskHref,
  call_started: callHref,
  message: (target) => (target.source === "announcement" ? channelHref(target) : undefined),
  approval_requested: approvalHref,
  approval_decided: approvalHref,
  automation_failed: ({ rootTeamId, ruleId }) => rootTeamId && companyAutomationsHref(rootTeamId, ruleId),
  account_warning: () => "/home",
};

const resolveMentionHref = (target: Target, address: string) =>
  resolveMentionFromMetadata(target) || resolveMentionActionUrl(address, target);

function resolveMentionFromMetadata(target: Target): string | undefined {
  const { source, teamId, taskId, noteId } = target;
  switch (source) {
    case "team_note":
      return teamId && noteId && teamNoteHref(teamId, noteId);
    case "task_comment":
      return taskHref(target);
    case "call_started":
      return callHref(target);
    case "channel_message":
    case "announcement":
      return channelHref(target);
    default:
      return taskId || noteId ? undefined : channelHref(target);
  }
}

type ResolveAddress = (target: Target, ...ids: string[]) => string | undefined;

/** Converts addresses of the service to routes of the app. The first match is used. */
const ACTION_ROUTES = Object.entries<ResolveAddress>({
  "/teams/*/channels/*/messages/*": (_, team, channel, message) => buildTeamChannelMessageHref(team, channel, message),
  "/teams/*/channels/*": ({ messageId }, team, channel) => buildTeamChannelMessageHref(team, channel, messageId),
  "/teams/*/notes/*": (_, team, note) => teamNoteHref(team, note),
  "/tasks/*": (_, task) => personalTaskHref(task),
  "/teams/*/tasks/*": (_, team, task) => teamTaskHref(team, task),
  "/home/teams/*": channelHref,
}).map(([shape, href]) => ({ read: pathReader(shape), href }));

function resolveMentionActionUrl(address: string, target: Target): string | undefined {
  for (const { read, href } of ACTION_ROUTES) {
    const ids = read(address);
    const route = ids && href(target, ...ids);
    if (route) {
      return route;
    }
  }
  return undefined;
}
