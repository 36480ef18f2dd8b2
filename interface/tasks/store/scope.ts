import type { LifeContext } from "@shared/common/life-context";
import type { Task } from "@shared/productivity/tasks";
import type { Channel } from "@shared/teams/channels";
import type { TeamMember } from "@shared/teams/members";
import type { TeamRole } from "@shared/teams/roles";
import { canCreateTeamTasks, canDeleteTeamTask, canEditTeamTask } from "../model/permissions";

interface PersonalTaskScope {
  kind: "personal";
  lifeContext: LifeContext;
}

export interface TeamTaskScope {
  kind: "team";
  lifeContext: LifeContext;
  teamId: string;
  teamName: string;
  callerRole: TeamRole;
  members: readonly TeamMember[];
  channels: readonly Channel[];
}

export type TaskScope = PersonalTaskScope | TeamTaskScope;

export const isTeamScope = (scope: TaskScope): scope is TeamTaskScope => scope.kind === "team";

/** What a user may do with the tasks of a scope. Without another user it is the signed-in one. */
export interface TaskScopeMeta {
  scope: TaskScope;
  canCreate: boolean;
  canEditTask: (task: Task, userId?: string) => boolean;
  canDeleteTask: (task: Task, userId?: string) => boolean;
}

export const buildPersonalTaskScopeMeta = (scope: PersonalTaskScope): TaskScopeMeta => ({
  scope,
  canCreate: true,
  canEditTask: () => true,
  canDeleteTask: () => true,
});

export const buildTeamTaskScopeMeta = (scope: TeamTaskScope, signedInId: string | undefined): TaskScopeMeta => ({
  scope,
  canCreate: canCreateTeamTasks(scope.callerRole),
  canEditTask: (task, userId = signedInId) => canEditTeamTask(scope.callerRole, task, userId),
  canDeleteTask: (task, userId = signedInId) => canDeleteTeamTask(scope.callerRole, task, userId),
});

export const buildTaskScopeMeta = (scope: TaskScope, userId: string | undefined): TaskScopeMeta =>
  isTeamScope(scope) ? buildTeamTaskScopeMeta(scope, userId) : buildPersonalTaskScopeMeta(scope);

/** What rows need to show assignees. Undefined for personal tasks, which have none. */
export const buildTaskDisplayContext = (scope: TaskScope, currentUserId: string | undefined) =>
  isTeamScope(scope) ? { currentUserId, teamMembers: scope.members, showAssignee: true } : undefined;
