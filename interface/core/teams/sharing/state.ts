import type { SharingVisibility } from "@shared/common/sharing";
import { t } from "../../../base/i18n";
import { replayListEdit } from "../../../data/replay-list";

/** Who in a team can see and edit an item. */
export interface TeamSharing {
  visibility: SharingVisibility;
  sharedWithUserIds: string[];
  memberAccess: "view" | "edit";
  editorUserIds: string[];
}

interface SharedItem extends Partial<TeamSharing> {
  teamId?: string | null | undefined;
}

/** Leaves out fields that have no meaning for the visibility. */
export function buildTeamSharingPayload(sharing: Pick<TeamSharing, "visibility"> & Partial<TeamSharing>): TeamSharing {
  const { visibility, sharedWithUserIds = [], memberAccess = "view", editorUserIds = [] } = sharing;
  const isRestricted = visibility === "restricted";
  return {
    visibility,
    sharedWithUserIds: isRestricted ? sharedWithUserIds : [],
    memberAccess: visibility === "public" ? memberAccess : "view",
    editorUserIds: isRestricted ? editorUserIds : [],
  };
}

/** Unless specified otherwise, everyone in the team can see an item. */
export const readTeamSharingState = ({ teamId, visibility = "public", ...sharing }: SharedItem): TeamSharing =>
  buildTeamSharingPayload({ ...sharing, visibility: teamId ? visibility : "private" });

/**
 * Does to `stored` what the user did when they turned `seen` into `edited`. People whom others have added or removed in
 * the meantime stay added or removed.
 */
export function replaySharingEdit(seen: TeamSharing, edited: TeamSharing, stored: TeamSharing): TeamSharing {
  if (edited.visibility !== "restricted") {
    // Another kind of access for the whole team must not open an item that others have just closed to it.
    return edited.visibility === seen.visibility && edited.visibility !== stored.visibility ? stored : edited;
  }
  if (stored.visibility === "public" && seen.visibility !== "public") {
    return stored;
  }
  const replayed = (list: "sharedWithUserIds" | "editorUserIds") =>
    replayListEdit(seen[list], edited[list], stored[list]);
  const people = replayed("sharedWithUserIds");
  return buildTeamSharingPayload({
    visibility: people.length > 0 ? "restricted" : "private",
    sharedWithUserIds: people,
    editorUserIds: replayed("editorUserIds").filter((userId) => people.includes(userId)),
  });
}

/** Returns an error message, or null. */
export function validateTeamSharingState(
  sharing: Pick<TeamSharing, "visibility"> & Partial<TeamSharing>,
): string | null {
  const { visibility, sharedWithUserIds = [], editorUserIds = [] } = sharing;
  if (visibility !== "restricted") {
    return null;
  }
  if (sharedWithUserIds.length === 0) {
    return t("Pick at least one teammate to share with.");
  }
  return editorUserIds.every((editor) => sharedWithUserIds.includes(editor))
    ? null
    : t("Editors must be people this task is shared with.");
}

/** Ignores the order. Duplicate ids count separately. */
export function areSharedUserIdsEqual(a: readonly string[], b: readonly string[]): boolean {
  const sorted = b.toSorted();
  return a.length === b.length && a.toSorted().every((id, index) => id === sorted[index]);
}
