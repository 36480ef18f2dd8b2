import { expect, it } from "vitest";
import { type LinkedNotification, resolveNotificationHref } from "./notification-href";

const inChannel = { teamId: "t", channelId: "c d" };
const channel = "/home/teams/t?tab=messages&channel=c+d";
const call = "/home/teams/t?tab=voice&channel=c+d&joinCall=1";

const cases: [LinkedNotification["type"], Record<string, unknown>, string | null, string | null][] = [
  // Data of the notification has priority over its address.
  ["mention", { ...inChannel, source: "channel_message", messageId: "m" }, "/home/inbox", `${channel}&message=m`],
  ["mention", inChannel, null, channel],
  ["mention", { source: "task_comment", taskId: "1/2" }, null, "/home/tasks/1%2F2"],
  [
    "mention",
    { ...inChannel, source: "task_comment", taskId: "1" },
    null,
    "/home/teams/t?tab=work&section=tasks&task=1",
  ],
  ["mention", { teamId: "t", source: "team_note", noteId: "n" }, null, "/home/teams/t?tab=work&section=notes&note=n"],
  ["mention", { ...inChannel, source: "call_started" }, null, call],
  // Addresses of the service are converted to routes.
  ["mention", {}, "/teams/t/channels/c/messages/m?x=1", "/home/teams/t?tab=messages&channel=c&message=m"],
  ["mention", { messageId: "m" }, "/teams/t/channels/c", "/home/teams/t?tab=messages&channel=c&message=m"],
  ["mention", {}, "/teams/t/tasks/1", "/home/teams/t?tab=work&section=tasks&task=1"],
  ["mention", { ...inChannel, taskId: "1" }, "/home/teams/other", channel],
  ["mention", {}, "/home/teams/other", "/home/teams/other"],
  ["mention", {}, "//evil.test/teams/t/tasks/1", null],
  ["mention", {}, "https://evil.test/home/", null],
  // Other types.
  ["system", {}, " /home/inbox ", "/home/inbox"],
  ["system", {}, "/home", null],
  ["task_due", { inviteCode: "A B" }, null, "/invite?code=A%20B"],
  ["task_due", { taskId: "1", teamId: "t" }, null, "/home/teams/t?tab=work&section=tasks&task=1"],
  ["task_due", { taskId: 1 }, null, null],
  ["team_join_request", {}, null, null],
  ["team_join_approved", {}, null, "/home/teams"],
  ["message", { ...inChannel, source: "announcement" }, null, channel],
  ["message", inChannel, null, null],
  ["message", { ...inChannel, source: "call_started" }, null, call],
  ["approval_decided", { rootTeamId: "r", approvalId: 7 }, null, "/company/r/approvals"],
  ["automation_failed", { rootTeamId: "r", ruleId: "7" }, null, "/company/r/automations?rule=7"],
  ["routine_reminder", { routineId: "r" }, null, "/home/habits?tab=routines&routine=r"],
  ["goal_reminder", { goalId: "g" }, "/home/goals", "/home/goals?goal=g"],
  ["goal_reminder", {}, "/home/goals", "/home/goals"],
  ["habit_reminder", { habitId: "h", teamId: "t" }, null, "/home/teams/t?tab=work&section=habits&habit=h"],
];

it.each(cases)("leads from %s %o at %s to %s", (type, metadata, actionUrl, href) =>
  expect(resolveNotificationHref({ type, metadata, actionUrl })).toBe(href),
);
