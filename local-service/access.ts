import type { SharingVisibility } from "@shared/common/sharing";
import type { TeamGuestGrants } from "@shared/teams/members";
import { hasMinTeamRole, type TeamRole } from "@shared/teams/roles";

export interface Member {
  userId: string;
  role: TeamRole;
  guestGrants?: TeamGuestGrants | null | undefined;
}

/** Returns null for users who aren't members. */
export const roleAmong = (members: readonly Member[], userId: string): TeamRole | null =>
  members.find((member) => member.userId === userId)?.role ?? null;

export interface Row<Rec> {
  owner: string;
  team: string | null;
  record: Rec;
}

/** The fields with which a record is shared. A team's record without a visibility is open to all members. */
export interface Shared {
  visibility?: SharingVisibility | undefined;
  sharedWithUserIds?: string[] | undefined;
  memberAccess?: "view" | "edit" | undefined;
  editorUserIds?: string[] | undefined;
  assigneeId?: string | null | undefined;
}

export type Rule = (row: Row<Shared>, userId: string, role: TeamRole | null) => boolean;

export const mayRead: Rule = ({ owner, team, record }, userId, role) => {
  if (owner === userId) {
    return team === null || role !== null;
  }
  if (team === null || role === null || record.visibility === "private") {
    return false;
  }
  return record.visibility !== "restricted" || (record.sharedWithUserIds?.includes(userId) ?? false);
};

export const mayChange: Rule = (row, userId, role) => {
  const { owner, team, record } = row;
  if (!mayRead(row, userId, role) || role === "guest") {
    return false;
  }
  if (owner === userId || team === null || record.visibility === undefined) {
    return true;
  }
  return (
    (record.visibility === "public" && record.memberAccess === "edit") ||
    (record.visibility === "restricted" && (record.editorUserIds?.includes(userId) ?? false)) ||
    record.assigneeId === userId ||
    hasMinTeamRole(role, "admin")
  );
};

/** For records without a list of editors. Users with whom such a record is shared may change it. */
export const mayChangeIfSharedWith: Rule = (row, userId, role) =>
  mayChange({ ...row, record: { ...row.record, editorUserIds: row.record.sharedWithUserIds } }, userId, role);

export const mayDelete: Rule = (row, userId, role) =>
  mayRead(row, userId, role) &&
  role !== "guest" &&
  (row.owner === userId || hasMinTeamRole(role, row.record.visibility === undefined ? "member" : "admin"));
