import type { LifeContext } from "@shared/common/life-context";
import type { TeamMember } from "@shared/teams/members";
import type { TeamRole } from "@shared/teams/roles";

interface TeamProductivityScope {
  kind: "team";
  teamId: string;
  teamName: string;
  lifeContext: LifeContext;
  callerRole: TeamRole | null | undefined;
  members: readonly TeamMember[];
}

/** Whose things a personal screen works on: the user's own, or a team's. */
export type ProductivityScope = { kind: "personal" } | TeamProductivityScope;

export const DEFAULT_PERSONAL_SCOPE: ProductivityScope = { kind: "personal" };

export const isTeamProductivityScope = (scope: ProductivityScope): scope is TeamProductivityScope =>
  scope.kind === "team";

export const resolveProductivityCacheKey = (scope: ProductivityScope): string =>
  isTeamProductivityScope(scope) ? scope.teamId : "default";
