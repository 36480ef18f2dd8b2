import type { LifeContext } from "@shared/common/life-context";
import type { TeamMember } from "@shared/teams/members";
import { isTeamGuest, type TeamRole } from "@shared/teams/roles";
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

/** Whose items a screen shows: the user's own in one life context, or a team's. */
export type ProductivityScope = PersonalProductivityScope | TeamProductivityScope;

export const PERSONAL_SCOPES: Readonly<Record<LifeContext, PersonalProductivityScope>> = {
  personal: { kind: "personal", lifeContext: "personal" },
  business: { kind: "personal", lifeContext: "business" },
};

/** The user's own items in the current life context. Used by screens without a scope of their own. */
export const usePersonalScope = (): ProductivityScope => PERSONAL_SCOPES[useLifeContext().context];

export const isTeamProductivityScope = (scope: ProductivityScope): scope is TeamProductivityScope =>
  scope.kind === "team";

/** Guests of a team can see what is shared with them, but can't create or change anything. */
export const isReadOnlyScope = (scope: ProductivityScope | null): boolean =>
  scope?.kind === "team" && isTeamGuest(scope.callerRole);

/** Identifies the owner of an item. A `ProductivityScope`, a task and a project all fit. */
export interface ScopeRef {
  lifeContext: LifeContext;
  teamId?: string | null | undefined;
}

export const scopeTeamId = (scope: ScopeRef): string | undefined => scope.teamId ?? undefined;

/** A scope as a cache key. For data without life contexts, use `scopeTeamId(scope) ?? "own"`. */
export const scopeKey = (scope: ScopeRef): string => scopeTeamId(scope) ?? scope.lifeContext;
