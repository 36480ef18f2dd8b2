import type { LifeContext } from "@shared/common/life-context";
import type { Team } from "@shared/teams/teams";
import type { WorkspaceScope } from "../../../app/routes/scope";
import { t } from "../../../base/i18n";
import { formatLifeContextLabel } from "../../../data/life-context";
import { type AvatarTone, avatarToneForId, teamInitials } from "../../../kit/avatar-tone";

export interface WorkspaceIdentity {
  label: string;
  initials: string;
  tone: AvatarTone;
}

type Named = Pick<Team, "id" | "name">;

export const lifeContextIdentity = (context: LifeContext): WorkspaceIdentity => ({
  label: formatLifeContextLabel(context),
  ...(context === "business" ? { initials: "B", tone: "business" } : { initials: "P", tone: "c1" }),
});

export const companyIdentity = (name: string): WorkspaceIdentity => ({
  label: name,
  initials: teamInitials(name),
  tone: "c6",
});

interface WorkspaceFacts {
  scope: WorkspaceScope;
  context: LifeContext;
  teams: readonly Named[];
  companyName: string | null;
}

export function resolveWorkspaceIdentity({ scope, context, teams, companyName }: WorkspaceFacts): WorkspaceIdentity {
  if (scope.kind === "personal") {
    return lifeContextIdentity(context);
  }
  if (scope.kind === "company") {
    return companyIdentity(companyName ?? t("Company"));
  }
  const team = teams.find(({ id }) => id === scope.teamId);
  return team
    ? { label: team.name, initials: teamInitials(team.name), tone: avatarToneForId(team.id) }
    : { label: t("Teams"), initials: "T", tone: "c2" };
}

export const resolveScopedCompanyName = (companies: readonly Named[], scope: WorkspaceScope): string | null =>
  companies.find(({ id }) => id === scope.companyRootId)?.name ?? null;
