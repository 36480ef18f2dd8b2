import { msg } from "@shared/i18n/msg";
import type { SlackEvent } from "@shared/integrations/chat-destinations";

interface EventGroup {
  id: string;
  label: string;
  events: readonly { id: SlackEvent; label: string; description: string }[];
}

/** What can be posted to Discord and to Slack, in the order in which it is offered. */
const DISCORD_EVENT_GROUPS: readonly EventGroup[] = [
  {
    id: "tasks",
    label: msg("Tasks"),
    events: [
      { id: "task.created", label: msg("Task created"), description: msg("A team-visible task is created.") },
      { id: "task.assigned", label: msg("Task assigned"), description: msg("A task gets an assignee.") },
      { id: "task.completed", label: msg("Task completed"), description: msg("A task is marked done.") },
      { id: "task.overdue", label: msg("Task overdue"), description: msg("A task passes its due date unfinished.") },
      { id: "task.due_soon", label: msg("Task due soon"), description: msg("A task is due within 24 hours.") },
      { id: "task.deleted", label: msg("Task deleted"), description: msg("A team-visible task is deleted.") },
    ],
  },
  {
    id: "projects",
    label: msg("Projects"),
    events: [
      { id: "project.created", label: msg("Project created"), description: msg("A team-visible project is created.") },
      {
        id: "project.health_changed",
        label: msg("Project health changed"),
        description: msg("A project is marked on track, at risk, or off track."),
      },
      { id: "project.completed", label: msg("Project completed"), description: msg("A project is marked complete.") },
      { id: "project.deleted", label: msg("Project deleted"), description: msg("A team-visible project is deleted.") },
    ],
  },
  {
    id: "notes_goals",
    label: msg("Notes and goals"),
    events: [
      { id: "note.created", label: msg("Note shared"), description: msg("A note the whole team can see is created.") },
      {
        id: "goal.completed",
        label: msg("Goal completed"),
        description: msg("A goal the whole team can see is completed."),
      },
    ],
  },
  {
    id: "announcements",
    label: msg("Announcements"),
    events: [
      {
        id: "announcement.posted",
        label: msg("Announcement posted"),
        description: msg("A message is posted in an announcement channel."),
      },
    ],
  },
  {
    id: "people",
    label: msg("People"),
    events: [
      { id: "member.joined", label: msg("Member joined"), description: msg("Someone joins the team.") },
      { id: "member.left", label: msg("Member left"), description: msg("Someone leaves or is removed from the team.") },
    ],
  },
  {
    id: "github",
    label: msg("GitHub"),
    events: [
      {
        id: "github.pr_merged",
        label: msg("Pull request merged"),
        description: msg("A pull request linked to a task is merged."),
      },
    ],
  },
  {
    id: "approvals",
    label: msg("Approvals"),
    events: [
      { id: "approval.requested", label: msg("Approval requested"), description: msg("Someone asks for an approval.") },
      {
        id: "approval.decided",
        label: msg("Approval decided"),
        description: msg("An approval is approved or rejected."),
      },
    ],
  },
];

export const groupAvailableDiscordEvents = (available: readonly SlackEvent[]): EventGroup[] =>
  DISCORD_EVENT_GROUPS.map((group) => ({
    ...group,
    events: group.events.filter(({ id }) => available.includes(id)),
  })).filter(({ events }) => events.length > 0);
