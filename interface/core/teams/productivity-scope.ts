import type { LifeContext } from "@shared/common/life-context";
import type { TeamMember } from "@shared/teams/members";
import type { TeamRole } from "@shared/teams/roles";
import { useLifeContext } from "../../data/life-context";

interface PersonalProductivityScope {
  kind: "personal";
  lifeContext: LifeContext;
}

export interface TeamProductivityScope {
  kind: "team";
  teamId: string;
  teamName: string;
  lifeContext: LifeContext;
  callerRole: TeamRole | null | undefined;
  members: readonly TeamMember[];
}

/** Whose things a personal screen works on: the user's own in one life context, or a team's. */
export type ProductivityScope = PersonalProductivityScope | TeamProductivityScope;

export const PERSONAL_SCOPES: Readonly<Record<LifeContext, PersonalProductivityScope>> = {
  personal: { kind: "personal", lifeContext: "personal" },
  business: { kind: "personal", lifeContext: "business" },
};

/** The user's own things in the life context on show: the scope of a screen that is given none. */
export const usePersonalScope = (): ProductivityScope => PERSONAL_SCOPES[useLifeContext().context];

export const isTeamProductivityScope = (scope: ProductivityScope): scope is TeamProductivityScope =>
  scope.kind === "team";

/** Whose things are meant. A `ProductivityScope` is one, and so is a task or a project. */
export interface ScopeRef {
  lifeContext: LifeContext;
  teamId?: string | null | undefined;
}

export const scopeTeamId = (scope: ScopeRef): string | undefined => scope.teamId ?? undefined;

/** A scope as a cache's key. Kinds that have no life context take `scopeTeamId(scope) ?? "own"`. */
export const scopeKey = (scope: ScopeRef): string => scopeTeamId(scope) ?? scope.lifeContext;
