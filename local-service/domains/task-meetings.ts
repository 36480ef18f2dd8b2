import { randomInt } from "node:crypto";
import type { tasksApi } from "@shared/api/tasks";
import { TASK_MEETING_LINK_MAX } from "@shared/common/limits";
import { parseMeetingUrl } from "@shared/integrations/meetings";
import type { MeetingLink } from "@shared/productivity/task-links";
import { timeOf } from "../day-keys";
import { newId } from "../ids";
import { withLink } from "../outside/links";
import { refuse } from "../refusal";
import type { Call, Caller, Handlers } from "../routes";
import { calendarAccounts, refuseLapsedAccount } from "./calendars";
import { mayChangeTask, tasks, unlinkFromTask } from "./task-records";

function addLink(call: Caller, address: string, source: MeetingLink["source"]) {
  const { url: joinUrl, provider } = parseMeetingUrl(address) ?? refuse(400, "MEETING_LINK_URL_INVALID");
  const row = tasks.reach(call, mayChangeTask);
  const link = { id: newId(), provider, joinUrl, source, createdAt: new Date().toISOString() };
  const meetingLinks = withLink<MeetingLink>(row.record.meetingLinks, link, (one) => one.joinUrl, {
    duplicate: "MEETING_LINK_DUPLICATE",
    limit: "MEETING_LINK_LIMIT",
    max: TASK_MEETING_LINK_MAX,
  });
  return tasks.change(call.service, row, { meetingLinks });
}

const removeLink = unlinkFromTask("meetingLinks", "MEETING_LINK_NOT_FOUND");

const letters = (count: number) =>
  Array.from({ length: count }, () => String.fromCharCode(randomInt(97, 123))).join("");

const NEW_ROOM = {
  google_calendar: () => `https://meet.google.com/${letters(3)}-${letters(4)}-${letters(3)}`,
  microsoft_calendar: () => `https://teams.microsoft.com/l/meetup-join/${letters(16)}`,
};

function createMeeting(call: Call<typeof tasksApi.operations.createMeeting>) {
  const { startDate, dueDate } = tasks.reach(call, mayChangeTask).record;
  const account = calendarAccounts.get({ ...call, team: null, id: call.body.connectionId });
  refuseLapsedAccount(account);
  if (!account.supportsMeetings) {
    refuse(400, "MEETING_PROVIDER_UNSUPPORTED_ACCOUNT");
  }
  if (account.access !== "readwrite") {
    refuse(403, "CALENDAR_WRITE_ACCESS_REQUIRED");
  }
  // A date at midnight has no time of day.
  if (![startDate, dueDate].some((date) => date && timeOf(call.user, new Date(date)) !== "00:00")) {
    refuse(400, "MEETING_TASK_NEEDS_TIME");
  }
  return addLink(call, NEW_ROOM[account.provider](), "created");
}

type MeetingOperation =
  | "addMeetingLink"
  | "removeMeetingLink"
  | "createMeeting"
  | "addTeamMeetingLink"
  | "removeTeamMeetingLink"
  | "createTeamMeeting";

export const meetingHandlers: Pick<Handlers<typeof tasksApi>, MeetingOperation> = {
  addMeetingLink: (call) => addLink(call, call.body.url, "manual"),
  removeMeetingLink: removeLink,
  createMeeting,
  addTeamMeetingLink: (call) => addLink(call, call.body.url, "manual"),
  removeTeamMeetingLink: removeLink,
  createTeamMeeting: createMeeting,
};
