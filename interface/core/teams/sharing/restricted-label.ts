import type { TeamMember } from "@shared/teams/members";
import { t } from "../../../base/i18n";

const NAMES_SHOWN = 2;

/** "ana, ben +3" */
export function formatRestrictedSharingLabel(sharedUserIds: readonly string[], members: readonly TeamMember[]): string {
  if (sharedUserIds.length === 0) {
    return t("Specific people");
  }
  const names = sharedUserIds
    .slice(0, NAMES_SHOWN)
    .map((id) => members.find((member) => member.userId === id)?.user?.username ?? "Member")
    .join(", ");
  const others = sharedUserIds.length - NAMES_SHOWN;
  return others > 0 ? `${names} +${others}` : names;
}
