import { msg } from "@shared/i18n/msg";
import { t } from "../../base/i18n";
import { formatRelativeTimeWithin } from "../../kit/dates/format";
import { joinMeta } from "../kit/wording";
import type { ConflictPolicy, SyncBinding, SyncRules, SyncTool } from "./tool";

export const POLICIES: readonly ConflictPolicy[] = ["newest_wins", "tool_wins", "tarnivex_wins", "ask"];

const DIRECTION_LABELS = { import_only: msg("One-way"), two_way: msg("Two-way") };

export const directionLabel = (direction: SyncRules["direction"]): string => t(DIRECTION_LABELS[direction]);

export const policyLabel = ({ texts }: SyncTool, policy: ConflictPolicy): string =>
  t(
    {
      newest_wins: msg("Newest change wins"),
      tool_wins: texts.toolWins,
      tarnivex_wins: msg("Tarnivex wins"),
      ask: msg("Ask me"),
    }[policy],
  );

export const policyHint = ({ texts }: SyncTool, policy: ConflictPolicy): string =>
  t(
    {
      newest_wins: msg("When both sides changed, the later edit is kept."),
      tool_wins: texts.toolWinsHint,
      tarnivex_wins: texts.taskWinsHint,
      ask: msg("When both sides changed, nothing is overwritten until you pick one."),
    }[policy],
  );

export function projectHint({ texts }: SyncTool, { direction, projectId }: SyncRules): string {
  if (direction === "import_only") {
    return t(projectId ? texts.importWithProject : texts.importWithoutProject);
  }
  return t(projectId ? texts.twoWayWithProject : texts.twoWayWithoutProject);
}

export const summarizeBinding = ({ direction, linkedCount }: SyncBinding): string =>
  joinMeta(directionLabel(direction), linkedCount === 1 ? t("1 task") : t("{{count}} tasks", { count: linkedCount }));

const ERRORS_TO_ACT_ON = new Map([
  ["mapping_invalid", msg("Sync stopped: edit the mapping to resume it.")],
  ["reauth_required", msg("Sync stopped: the account has to be reconnected.")],
]);

export const syncNeedsAction = ({ lastSyncError }: SyncBinding): boolean => ERRORS_TO_ACT_ON.has(lastSyncError ?? "");

export function syncStatusLine({ lastSyncError, syncEnabled, lastFullSyncAt }: SyncBinding): string {
  if (lastSyncError) {
    return t(ERRORS_TO_ACT_ON.get(lastSyncError) ?? msg("The last sync didn't finish. Tarnivex will try again."));
  }
  if (!syncEnabled) {
    return t("Sync is paused");
  }
  return lastFullSyncAt
    ? t("Synced {{when}}", { when: formatRelativeTimeWithin(lastFullSyncAt) })
    : t("Not synced yet");
}
