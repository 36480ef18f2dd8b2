import type { Task } from "../productivity/tasks";
import type { TeamMember } from "./members";
import { resolveUserPrimaryLabel } from "./people";

export interface TeamCompletionEntry {
  id: string;
  taskId: string;
  title: string;
  completerName: string;
  completedAt: string;
}

type Completion = Pick<Task, "status" | "completedByUserId" | "completedAt">;

/** Returns "Completed by Ada · Mar 5, 2025", or null if the task isn't completed. */
export function formatTaskCompletionMeta(task: Completion, completerName = "Someone"): string | null {
  if (task.status !== "done" || !task.completedByUserId) {
    return null;
  }
  const line = `Completed by ${completerName}`;
  if (!task.completedAt) {
    return line;
  }
  const day = new Date(task.completedAt).toLocaleDateString(undefined, {
    month: "short",
    day: "numeric",
    year: "numeric",
  });
  return `${line} · ${day}`;
}

function resolveMemberDisplayName(members: readonly TeamMember[], userId: string): string | undefined {
  const user = members.find((member) => member.userId === userId)?.user;
  return user && resolveUserPrimaryLabel(user.displayName, user.username);
}

/** Newest first. */
export function listRecentTeamCompletions(
  tasks: readonly (Completion & Pick<Task, "id" | "title">)[],
  members: readonly TeamMember[],
  limit = 6,
): TeamCompletionEntry[] {
  return tasks
    .flatMap(({ id, title, status, completedByUserId, completedAt }) =>
      status === "done" && completedByUserId && completedAt
        ? [{ id, title, completedByUserId, completedAt, time: Date.parse(completedAt) }]
        : [],
    )
    .sort((a, b) => b.time - a.time)
    .slice(0, limit)
    .map(({ id, title, completedByUserId, completedAt }) => ({
      id: `completion-${id}`,
      taskId: id,
      title,
      completerName: resolveMemberDisplayName(members, completedByUserId) ?? "Member",
      completedAt,
    }));
}
