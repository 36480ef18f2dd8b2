import { msg } from "@shared/i18n/msg";
import { t } from "../../base/i18n";
import { formatRelativeTime, formatRelativeTimeWithin } from "../../kit/dates/format";

const HEALTH = {
  active: { label: msg("Active", { context: "connection" }), tone: "success" },
  failing: { label: msg("Failing"), tone: "warning" },
  reauth_required: { label: msg("Reconnect needed"), tone: "danger" },
  invalid: { label: msg("Webhook invalid"), tone: "danger" },
  disabled: { label: msg("Disabled"), tone: "danger" },
} as const;

/** The state of an account, a chat destination or a Zap. */
export type IntegrationHealth = keyof typeof HEALTH;

export const healthLabel = (health: IntegrationHealth): string => t(HEALTH[health].label, { context: "connection" });

export const healthTone = (health: IntegrationHealth) => HEALTH[health].tone;

export const integrationConnectedByMeta = (
  connectedBy: { username: string } | null | undefined,
  fallback: string,
): string => (connectedBy?.username ? t("Connected by {{username}}", { username: connectedBy.username }) : fallback);

export function lastUsedText(lastUsedAt: string | null): string {
  if (!lastUsedAt) {
    return t("Never used");
  }
  return formatRelativeTime(lastUsedAt) === "Just now"
    ? t("Last used just now")
    : t("Last used {{when}}", { when: formatRelativeTimeWithin(lastUsedAt) });
}

/** Joins the texts with a dot between them. Leaves out empty ones. */
export const joinMeta = (...parts: (string | null | undefined | false)[]): string => parts.filter(Boolean).join(" · ");
