import { z } from "zod";
import { dateTime, id, text, webAddress } from "../common/fields";
import { msg } from "../i18n/msg";
import { userRefSchema } from "./connect";

export const oauthScopeSchema = z.enum([
  "tasks:read",
  "tasks:write",
  "comments:write",
  "projects:read",
  "teams:read",
  "webhooks:manage",
]);
export type OAuthScope = z.infer<typeof oauthScopeSchema>;

/** The consent dialog shows these texts and ignores any that come with the request. */
export const OAUTH_SCOPE_LABELS: Record<OAuthScope, { label: string; description: string }> = {
  "tasks:read": {
    label: msg("See tasks that everyone on the selected teams can see"),
    description: msg("Task lists, search and details, and task events."),
  },
  "tasks:write": {
    label: msg("Create and update tasks in the selected teams"),
    description: msg("Create a task or change an existing one."),
  },
  "comments:write": { label: msg("Add comments to tasks"), description: msg("Post a comment on a task.") },
  "projects:read": {
    label: msg("See project names in the selected teams"),
    description: msg("Project lists and project events (created, status, health, completed, deleted)."),
  },
  "teams:read": {
    label: msg("See the selected teams' names, members and categories"),
    description: msg(
      "Team, member and category lists, and team events: members joining or leaving, role changes, approvals, shared notes and completed goals.",
    ),
  },
  "webhooks:manage": {
    label: msg("Send Tarnivex events to Zapier"),
    description: msg("Turn event triggers on and off."),
  },
};

export const describeOAuthScopes = (scopes: readonly OAuthScope[]) =>
  scopes.map((scope) => ({ scope, ...OAUTH_SCOPE_LABELS[scope] }));

export const oauthClientPublicSchema = z.object({
  id: z.string(),
  name: z.string(),
  publisher: z.string(),
  description: text(0, 300),
  logoUrl: webAddress.nullable(),
  websiteUrl: webAddress.nullable(),
  redirectHost: z.string(),
});
export type OAuthClientPublic = z.infer<typeof oauthClientPublicSchema>;

export const OAUTH_TEAM_INELIGIBLE_COPY = {
  insufficient_role: msg("Ask an owner or admin of this team to connect it."),
} as const;

export const oauthRequestTeamSchema = z.object({
  id,
  name: z.string(),
  eligible: z.boolean(),
  ineligibleReason: z.enum(["insufficient_role"]).nullable(),
});
export type OAuthRequestTeam = z.infer<typeof oauthRequestTeamSchema>;

export const oauthRequestSchema = z.object({
  id: z.string(),
  client: oauthClientPublicSchema,
  scopes: z.array(z.object({ scope: oauthScopeSchema, label: z.string(), description: z.string() })),
  teams: z.array(oauthRequestTeamSchema),
  expiresAt: dateTime,
});
export type OAuthRequest = z.infer<typeof oauthRequestSchema>;

export const OAUTH_MAX_APPROVED_TEAMS = 20;

export const approveOAuthRequestSchema = z.object({ teamIds: z.array(id).min(1).max(OAUTH_MAX_APPROVED_TEAMS) });
export type ApproveOAuthRequest = z.infer<typeof approveOAuthRequestSchema>;

export const oauthDecisionResponseSchema = z.object({ redirectUrl: webAddress, openInBrowser: z.boolean() });

export const partitionOAuthTeams = (teams: readonly OAuthRequestTeam[]) => ({
  eligible: teams.filter((team) => team.eligible),
  ineligible: teams.filter((team) => !team.eligible),
});

/** If there is only one team, it is selected. Otherwise the user has to choose. */
export function getDefaultOAuthTeamSelection(teams: readonly OAuthRequestTeam[]): string[] {
  const { eligible } = partitionOAuthTeams(teams);
  return eligible.length === 1 ? eligible.map((team) => team.id) : [];
}

export function canApproveOAuthRequest(
  teams: readonly OAuthRequestTeam[],
  selectedTeamIds: readonly string[],
): boolean {
  const eligible = new Set(partitionOAuthTeams(teams).eligible.map((team) => team.id));
  return (
    selectedTeamIds.length > 0 &&
    selectedTeamIds.length <= OAUTH_MAX_APPROVED_TEAMS &&
    selectedTeamIds.every((teamId) => eligible.has(teamId))
  );
}

export const getOAuthTeamIneligibleCopy = (team: OAuthRequestTeam): string | null =>
  team.eligible || team.ineligibleReason === null ? null : OAUTH_TEAM_INELIGIBLE_COPY[team.ineligibleReason];

export const oauthGrantStatusSchema = z.enum(["active", "needs_attention"]);
export type OAuthGrantStatus = z.infer<typeof oauthGrantStatusSchema>;

export const oauthGrantSchema = z.object({
  id,
  client: oauthClientPublicSchema.pick({ id: true, name: true, logoUrl: true }),
  scopes: z.array(oauthScopeSchema),
  teams: z.array(z.object({ id, name: z.string(), active: z.boolean() })),
  status: oauthGrantStatusSchema,
  createdAt: dateTime,
  lastUsedAt: dateTime.nullable(),
});
export type OAuthGrant = z.infer<typeof oauthGrantSchema>;

export const oauthGrantsResponseSchema = z.object({ grants: z.array(oauthGrantSchema) });

export const teamOAuthGrantSchema = oauthGrantSchema.extend({ user: userRefSchema });
export type TeamOAuthGrant = z.infer<typeof teamOAuthGrantSchema>;

export const teamOAuthGrantsResponseSchema = z.object({ grants: z.array(teamOAuthGrantSchema) });

export const getActiveOAuthGrantTeamNames = (grant: OAuthGrant): string[] =>
  grant.teams.filter((team) => team.active).map((team) => team.name);

export const getOAuthGrantStatusCopy = (status: OAuthGrantStatus): string =>
  status === "needs_attention" ? msg("Needs attention: none of its teams can use this connection.") : msg("Active");
