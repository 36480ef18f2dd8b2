import { hasMinTeamRole, isTeamGuest, type TeamRole } from "@shared/teams/roles";
import type { SharedItem } from "./sharing";

export function canEditLibraryItem(
  item: SharedItem,
  callerRole: TeamRole | null | undefined,
  userId: string | undefined,
): boolean {
  if (!item.teamId || !callerRole) {
    return true;
  }
  if (isTeamGuest(callerRole)) {
    return false;
  }
  if (item.visibility === "private" || item.userId === userId || hasMinTeamRole(callerRole, "admin")) {
    return true;
  }
  return item.visibility === "restricted" && (item.sharedWithUserIds ?? []).some((id) => id === userId);
}
