import type { teamsApi } from "@shared/api/teams";
import { DAY_MS } from "@shared/common/durations";
import { dateTime, id } from "@shared/common/fields";
import {
  presenceHeartbeatActivitySchema,
  type TeamMemberPresence,
  teamMemberPresenceStatusSchema,
} from "@shared/teams/presence";
import { z } from "zod";
import { roleAmong } from "../access";
import { Records } from "../records";
import type { Handlers } from "../routes";
import type { Service } from "../state";
import { tasks } from "./task-records";
import { teamFor, tell } from "./team-people";
import { channels, sprints, teams } from "./team-records";

const GONE_AFTER_MS = 2 * 60_000;

type Activity = z.infer<typeof presenceHeartbeatActivitySchema>;

/** The latest heartbeat of each user's client. */
const heartbeats = new Records(
  "heartbeats",
  z.object({
    id,
    userId: id,
    status: teamMemberPresenceStatusSchema,
    activity: presenceHeartbeatActivitySchema.nullable(),
    seenAt: dateTime,
    /** Users of the demonstration have no client that sends heartbeats, so theirs never expire. */
    isSeeded: z.boolean().default(false),
  }),
  { missing: "NOT_FOUND" },
);

export function seedPresence(service: Service, owner: string, status: TeamMemberPresence["status"]): void {
  if (!heartbeats.all(service).some((row) => row.owner === owner)) {
    heartbeats.insert(service, { owner, team: null }, { status, isSeeded: true, seenAt: new Date().toISOString() });
  }
}

function labelOf(service: Service, { kind, channelId = "", taskId = "" }: Activity): string {
  const channel = channels.find(service, channelId)?.record.name;
  const task = tasks.find(service, taskId)?.record;
  const labels = {
    role: "Online",
    voice: channel ? `In ${channel}` : "In a call",
    editing_task: task && task.visibility !== "private" ? `Editing ${task.title}` : "Editing a task",
    viewing_channel: channel ? `In #${channel}` : "Reading messages",
    idle: "Idle",
  };
  return labels[kind].slice(0, 80);
}

function presenceIn(service: Service, teamId: string, userId: string): TeamMemberPresence {
  const beat = heartbeats.all(service).find(({ owner }) => owner === userId)?.record;
  if (!beat) {
    return { userId, status: "offline" };
  }
  const { activity, seenAt: lastSeenAt } = beat;
  const isGone = !beat.isSeeded && Date.now() - Date.parse(lastSeenAt) > GONE_AFTER_MS;
  const isHere = !isGone && activity?.teamId === teamId;
  return {
    userId,
    lastSeenAt,
    status: isGone ? "offline" : beat.status,
    activity: isHere ? { ...activity, label: labelOf(service, activity) } : null,
  };
}

type PresenceOperation = "listTeamPresence" | "sendPresenceHeartbeat" | "getSprint";

export const presenceHandlers: Pick<Handlers<typeof teamsApi>, PresenceOperation> = {
  listTeamPresence(call) {
    const { id: teamId, members } = teamFor(call, "guest");
    return { members: members.map(({ userId }) => presenceIn(call.service, teamId, userId)) };
  },

  sendPresenceHeartbeat({ service, user, body }) {
    const own = teams.all(service).filter(({ record }) => roleAmong(record.members, user.id));
    const outline = () =>
      own.map(({ record }) => JSON.stringify({ ...presenceIn(service, record.id, user.id), lastSeenAt: 0 }));
    const before = outline();
    const beat = { status: "online", activity: null, ...body, isSeeded: false, seenAt: new Date().toISOString() };
    const row = heartbeats.all(service).find(({ owner }) => owner === user.id);
    if (row) {
      heartbeats.change(service, row, beat);
    } else {
      heartbeats.insert(service, { owner: user.id, team: null }, beat);
    }
    const after = outline();
    own.forEach(({ record: { id: teamId, members } }, index) => {
      if (before[index] !== after[index]) {
        tell(service, members, { type: "team.presence.changed", teamId });
      }
    });
  },

  getSprint(call) {
    const { service } = call;
    const team = teamFor(call, "guest");
    const sprint = sprints.all(service).find((row) => row.team === team.id)?.record;
    if (!sprint) {
      return { sprint: null };
    }
    const all = tasks.all(service).filter((row) => row.team === team.id && !row.record.archivedAt);
    const done = all.filter(({ record }) => record.status === "done");
    const left = Date.parse(sprint.endsAt) - Date.now();
    const behind = left < 0 ? "overdue" : left < 2 * DAY_MS ? "at_risk" : "on_track";
    const status = done.length === all.length ? "on_track" : behind;
    return { sprint: { ...sprint, completedTaskCount: done.length, totalTaskCount: all.length, status } };
  },
};
