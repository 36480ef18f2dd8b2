import { getActiveOAuthGrantTeamNames, type OAuthGrant } from "@shared/integrations/outside-apps";
import { t } from "../../base/i18n";

const lastUsedTime = ({ lastUsedAt }: OAuthGrant): number => (lastUsedAt ? Date.parse(lastUsedAt) : 0);

export const needsAttention = ({ status }: OAuthGrant): boolean => status === "needs_attention";

export const sortOAuthGrants = (grants: readonly OAuthGrant[]): OAuthGrant[] =>
  grants.toSorted(
    (one, other) =>
      Number(needsAttention(other)) - Number(needsAttention(one)) ||
      lastUsedTime(other) - lastUsedTime(one) ||
      one.client.name.localeCompare(other.client.name),
  );

export function teamsText(grant: OAuthGrant) {
  const inactive = grant.teams.filter(({ active }) => !active).map(({ name }) => name);
  return {
    activeTeamsText: getActiveOAuthGrantTeamNames(grant).join(", ") || t("No teams can use this connection"),
    inactiveTeamsText: inactive.length > 0 ? t("No longer available: {{teams}}", { teams: inactive.join(", ") }) : null,
  };
}

export const isZapierClient = ({ id, name }: OAuthGrant["client"]): boolean =>
  [id, name.trim()].some((text) => text.toLowerCase() === "zapier");

export const connectedAppInitial = (name: string): string => [...name.trim()][0]?.toLocaleUpperCase() ?? "?";

export const scopesSummaryText = (count: number): string =>
  count === 1 ? t("1 permission") : t("{{count}} permissions", { count });

export const disconnectConnectedAppCopy = (name: string) => ({
  title: t("Disconnect {{name}}?", { name }),
  message: t("Zaps that use this {{name}} connection will stop working until you connect it again.", { name }),
  confirmLabel: t("Disconnect"),
});
