import { randomInt } from "node:crypto";
import type { tasksApi } from "@shared/api/tasks";
import { TASK_MEETING_LINK_MAX } from "@shared/common/limits";
import { parseMeetingUrl } from "@shared/integrations/meetings";
import type { MeetingLink } from "@shared/productivity/task-links";
import { mayChange } from "../access";
import { newId } from "../ids";
import { without } from "../listing";
import { withLink } from "../outside/links";
import { refuse } from "../refusal";
import type { Call, Caller, Handlers } from "../routes";
import { tasks } from "./task-records";

function addLink(call: Caller, address: string, source: MeetingLink["source"]) {
  const { url: joinUrl, provider } = parseMeetingUrl(address) ?? refuse(400, "MEETING_LINK_URL_INVALID");
  const row = tasks.reach(call, mayChange);
  const link = { id: newId(), provider, joinUrl, source, createdAt: new Date().toISOString() };
  const meetingLinks = withLink<MeetingLink>(row.record.meetingLinks, link, (one) => one.joinUrl, {
    duplicate: "MEETING_LINK_DUPLICATE",
    limit: "MEETING_LINK_LIMIT",
    max: TASK_MEETING_LINK_MAX,
  });
  return tasks.change(call.service, row, { meetingLinks });
}

function removeLink(call: Call<typeof tasksApi.operations.removeMeetingLink>) {
  const row = tasks.reach(call, mayChange);
  const meetingLinks = without(row.record.meetingLinks, call.path.linkId, "MEETING_LINK_NOT_FOUND");
  return tasks.change(call.service, row, { meetingLinks });
}

const letters = (count: number) =>
  Array.from({ length: count }, () => String.fromCharCode(randomInt(97, 123))).join("");

const newRoom = () => `https://meet.google.com/${letters(3)}-${letters(4)}-${letters(3)}`;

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
  createMeeting: (call) => addLink(call, newRoom(), "created"),
  addTeamMeetingLink: (call) => addLink(call, call.body.url, "manual"),
  removeTeamMeetingLink: removeLink,
  createTeamMeeting: (call) => addLink(call, newRoom(), "created"),
};
