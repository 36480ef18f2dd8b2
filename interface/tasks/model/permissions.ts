import type { SharingVisibility } from "@shared/common/sharing";
import type { Task } from "@shared/productivity/tasks";
import { hasMinTeamRole, isTeamGuest, type TeamRole } from "@shared/teams/roles";

type Shared = Pick<Task, "teamId" | "visibility">;
type Guarded = Shared & Pick<Task, "userId" | "assigneeId" | "memberAccess" | "editorUserIds">;
type Role = TeamRole | null | undefined;
type UserId = string | null | undefined;

export const effectiveTaskVisibility = (task: Shared): SharingVisibility =>
  task.teamId ? (task.visibility ?? "public") : "private";

export const isRestrictedTeamTask = (task: Shared): boolean => effectiveTaskVisibility(task) === "restricted";

export const isTaskOwner = (task: Pick<Task, "userId">, userId: UserId): boolean =>
  Boolean(userId) && task.userId === userId;

export const canCreateTeamTasks = (role: Role): boolean => hasMinTeamRole(role, "member");

export const canChangeTaskVisibility = (task: Guarded, userId: UserId): boolean =>
  Boolean(task.teamId) && isTaskOwner(task, userId);

export function canEditTeamTask(role: Role, task: Guarded, userId: UserId): boolean {
  if (isTeamGuest(role)) {
    return false;
  }
  if (isTaskOwner(task, userId)) {
    return true;
  }
  return (
    effectiveTaskVisibility(task) !== "private" &&
    (canEditAsPublicMember(task) ||
      canEditAsRestrictedEditor(task, userId) ||
      canEditByAdminOrAssignee(role, task, userId))
  );
}

/** The creator of a task can no longer delete it once the whole team can see it. */
export function canDeleteTeamTask(role: Role, task: Guarded, userId: UserId): boolean {
  const visibility = effectiveTaskVisibility(task);
  const asOwner = visibility !== "public" && isTaskOwner(task, userId);
  const asAdmin = visibility !== "private" && hasMinTeamRole(role, "admin");
  return !isTeamGuest(role) && (asOwner || asAdmin);
}

const canEditAsPublicMember = (task: Guarded) =>
  effectiveTaskVisibility(task) === "public" && task.memberAccess === "edit";

const canEditAsRestrictedEditor = (task: Guarded, userId: UserId) =>
  isRestrictedTeamTask(task) && Boolean(userId && task.editorUserIds?.includes(userId));

const canEditByAdminOrAssignee = (role: Role, task: Guarded, userId: UserId) =>
  hasMinTeamRole(role, "admin") || (Boolean(userId) && task.assigneeId === userId);
