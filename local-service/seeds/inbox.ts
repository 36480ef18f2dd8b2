import { notifications } from "../domains/notifications";
import { tasks } from "../domains/task-records";
import type { Service } from "../state";
import { pastDay } from "./days";
import { findPerson, findTeamNamed, MAJA, PRIYA, SPRING_LAUNCH } from "./people";

export function seedInbox(service: Service): void {
  const owner = findPerson(service, MAJA).id;
  const priya = findPerson(service, PRIYA);
  const teamId = findTeamNamed(service, SPRING_LAUNCH).id;
  const taskNamed = (title: string) => tasks.all(service).find(({ record }) => record.title === title)?.record;

  const add = (createdAt: string, notification: object, isRead = false) =>
    notifications.insert(
      service,
      { owner, team: null },
      { metadata: {}, ...notification, createdAt, readAt: isRead ? createdAt : null },
    );

  add(
    pastDay(-8, "09:00"),
    { type: "system", title: "Welcome to Tarnivex", body: "Your first week starts here." },
    true,
  );

  const brief = taskNamed("Brief the weekend helpers");
  if (brief) {
    const metadata = { taskId: brief.id, teamId };
    add(
      pastDay(-3, "11:20"),
      { type: "task_assigned", title: "Priya Nair assigned you a task", body: brief.title, metadata },
      true,
    );
  }

  const walk = taskNamed("Walk the opening weekend route");
  const comment = walk?.comments.find(({ authorId }) => authorId === priya.id);
  if (walk && comment) {
    const author = { authorId: priya.id, authorName: comment.authorName };
    add(comment.createdAt, {
      type: "mention",
      title: "Priya Nair mentioned you",
      body: comment.text,
      metadata: { source: "task_comment", ...author, taskId: walk.id, teamId, commentId: comment.id },
    });
  }

  const dentist = taskNamed("Call the dentist about Elsa’s check-up");
  if (dentist) {
    const metadata = { taskId: dentist.id, dueAt: dentist.dueDate };
    add(pastDay(0, "08:30"), { type: "task_due", title: "Due today", body: dentist.title, metadata });
  }
}
