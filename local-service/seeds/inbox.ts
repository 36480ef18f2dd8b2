/*
 * Fills Maja's inbox with notices about a welcome, a task assigned to her, mentions and a task due
 * today. Titles and ids come from tasks looked up by name, so the tasks and their comments must be
 * seeded first.
 */
import { type Notice, notify } from "../domains/notifications";
import type { Service } from "../state";
import { pastDay } from "./days";
import { findPerson, findTeamNamed, MAJA, PRIYA, SPRING_LAUNCH } from "./people";
import { findTaskNamed } from "./tasks";

export function seedInbox(service: Service): void {
  const owner = findPerson(service, MAJA).id;
  const priya = findPerson(service, PRIYA).id;
  const teamId = findTeamNamed(service, SPRING_LAUNCH).id;

  // The times are spread over the notice last, so they replace any it brings. A read notice counts
  // as read at the moment it was created; an unread one has null.
  const add = (createdAt: string, notice: Notice, isRead = false) =>
    notify(service, { to: [owner] }, { ...notice, createdAt, readAt: isRead ? createdAt : null });

  add(
    pastDay(-8, "09:00"),
    { type: "system", title: "Welcome to Tarnivex", body: "Your first week starts here." },
    true,
  );

  const brief = findTaskNamed(service, "Brief the weekend helpers");
  add(
    pastDay(-3, "11:20"),
    {
      type: "task_assigned",
      title: "Priya Nair assigned you a task",
      body: brief.title,
      metadata: { taskId: brief.id, teamId },
    },
    true,
  );

  const walk = findTaskNamed(service, "Walk the opening weekend route");
  // Each comment by Priya gives one unread notice with the comment's own time, and without such
  // comments there is none.
  for (const comment of walk.comments.filter(({ authorId }) => authorId === priya)) {
    const { id: commentId, authorId, authorName, text, createdAt } = comment;
    const metadata = { source: "task_comment", authorId, authorName, taskId: walk.id, teamId, commentId };
    add(createdAt, { type: "mention", title: "Priya Nair mentioned you", body: text, metadata });
  }

  const dentist = findTaskNamed(service, "Call the dentist about Elsa’s check-up");
  const metadata = { taskId: dentist.id, dueAt: dentist.dueDate };
  add(pastDay(0, "08:30"), { type: "task_due", title: "Due today", body: dentist.title, metadata });
}
