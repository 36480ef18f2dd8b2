/*
 * Looks through records that are already stored and turns some of them into notifications for
 * Maja. One shared callback, tell, fixes the recipient and the read state, and the helpers for
 * messages, tasks and growth only decide what to tell and when. A lookup by title that finds
 * nothing leads to no notification. The run also writes one message of its own, an announcement by
 * Priya. Messages, tasks, habits and the other sources have to be seeded before this.
 */
import { approvals } from "../domains/approvals";
import { goals } from "../domains/goals";
import { habits } from "../domains/habits";
import { aboutMessage } from "../domains/message-notices";
import { type Notice, notify } from "../domains/notifications";
import { routines } from "../domains/routines";
import { tasks } from "../domains/task-records";
import { channels, messages } from "../domains/team-records";
import { idAt } from "../ids";
import type { Service } from "../state";
import { pastDay } from "./days";
import { findPerson, findTeamNamed, MAJA, PRIYA, SPRING_LAUNCH } from "./people";
import { TASK_WITH_CODE, TASK_WITH_MEETING } from "./task-links";

/**
 * Leaving out the state makes the notification unread.
 */
type Tell = (createdAt: string, notice: Notice, state?: "read") => void;

/** Fills Maja's inbox. Notifications about records that an older data file no longer has are left out. */
export function seedNotices(service: Service): void {
  const to = [findPerson(service, MAJA).id];
  // The times come after the spread, so they win over times in the notice. A read notification
  // counts as read at the moment it was created.
  const tell: Tell = (createdAt, notice, state) =>
    notify(service, { to }, { ...notice, createdAt, readAt: state ? createdAt : null });
  tellOfMessages(service, tell);
  tellOfTasks(service, tell);
  tellOfGrowth(service, tell);

  const request = titled(approvals.all(service), "Signs for the five docks");
  if (request) {
    const { id: approvalId, rootTeamId, title: body, createdAt } = request;
    const metadata = { rootTeamId, approvalId };
    tell(createdAt, { type: "approval_requested", title: "Your approval is needed", body, metadata });
  }
}

/**
 * Returns the first record with exactly this title, or undefined, which the callers use to skip a
 * notification. Renaming a seeded record without changing the title here drops its notification
 * silently.
 */
const titled = <Item extends { title: string }>(rows: readonly { record: Item }[], title: string) =>
  rows.find(({ record }) => record.title === title)?.record;

function tellOfMessages(service: Service, tell: Tell): void {
  const team = findTeamNamed(service, SPRING_LAUNCH).id;
  const maja = findPerson(service, MAJA).id;
  // Keeps the channels of this team and unwraps their records in one pass.
  const teamChannels = channels.all(service).flatMap((row) => (row.team === team ? [row.record] : []));

  for (const { record: message } of messages.all(service)) {
    const channel = teamChannels.find(({ id }) => id === message.channelId);
    // Passes only messages in the team's channels that mention Maja and were written by somebody
    // else.
    if (channel && message.authorId !== maja && message.mentions.some(({ userId }) => userId === maja)) {
      const about = aboutMessage(service, channel, message);
      const title = `${about.metadata.authorName} mentioned you`;
      // Mentions in "general" are already read, and those in other channels stay unread.
      tell(message.createdAt, { ...about, type: "mention", title }, channel.name === "general" ? "read" : undefined);
    }
  }

  const channel = teamChannels.find(({ kind }) => kind === "announcement");
  if (channel) {
    const authorId = findPerson(service, PRIYA).id;
    const createdAt = pastDay(-7, "12:00");
    const text = "The new name tags are here. One for everybody, on the shelf by the till.";
    const draft = { id: idAt(createdAt), channelId: channel.id, authorId, text, createdAt };
    // The message is stored first, and the notification is built from the stored record. This
    // happens after the loop over mentions, so that loop does not meet it.
    const about = aboutMessage(service, channel, messages.insert(service, { owner: authorId, team }, draft));
    tell(createdAt, { ...about, type: "message", title: "Priya Nair posted an announcement" }, "read");
  }
}

function tellOfTasks(service: Service, tell: Tell): void {
  // Collects the body and metadata for a task, or gives undefined if no task has the title. The
  // teamId is left out for a task without a team, and the fields in "more" are added last.
  const about = (title: string, more: object = {}) => {
    const task = titled(tasks.all(service), title);
    const ids = task && { taskId: task.id, ...(task.teamId && { teamId: task.teamId }) };
    return ids && { body: title, metadata: { ...ids, dueAt: task.dueDate, ...more } };
  };
  // Any missing link in this chain gives undefined; the notification is still sent if the task
  // exists, just without a meeting address.
  const meetingUrl = titled(tasks.all(service), TASK_WITH_MEETING)?.meetingLinks[0]?.joinUrl;
  const meeting = about(TASK_WITH_MEETING, { meetingUrl });
  if (meeting) {
    tell(pastDay(0, "08:45"), { ...meeting, type: "task_due", title: TASK_WITH_MEETING });
  }
  const route = about("Walk the opening weekend route");
  if (route) {
    tell(pastDay(-1, "08:30"), { ...route, type: "task_due", title: route.body }, "read");
  }
  const code = about(TASK_WITH_CODE);
  if (code) {
    tell(pastDay(-2, "16:05"), { ...code, type: "github_pr_merged", title: "Pull request merged" }, "read");
    tell(pastDay(-3, "14:40"), { ...code, type: "github_pr_checks_failed", title: "Checks failed" }, "read");
  }
}

/**
 * Each row holds the day, time, type, title, metadata key and record. The constant assertion keeps
 * the exact strings, so the type and key are not widened to plain strings.
 */
function tellOfGrowth(service: Service, tell: Tell): void {
  const reminders = [
    [0, "07:00", "routine_due", "Time for your routine", "routineId", titled(routines.all(service), "Morning reset")],
    [-1, "21:30", "habit_reminder", "Time for your habit", "habitId", titled(habits.all(service), "Read 20 pages")],
    [-2, "18:00", "habit_reminder", "Time for your habit", "habitId", titled(habits.all(service), "Go for a run")],
    [-2, "09:00", "goal_reminder", "How is your goal going?", "goalId", titled(goals.all(service), "Read 12 books")],
    [
      -4,
      "17:30",
      "routine_due",
      "Time for your routine",
      "routineId",
      titled(routines.all(service), "Closing the shop"),
    ],
  ] as const;
  for (const [day, time, type, title, key, item] of reminders) {
    if (item) {
      // The key names the id in the metadata: the row for "Read 20 pages" gives { habitId: … }.
      // All of these are already read.
      tell(pastDay(day, time), { type, title, body: item.title, metadata: { [key]: item.id } }, "read");
    }
  }
}
