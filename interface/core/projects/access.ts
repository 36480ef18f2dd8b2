import type { Project } from "@shared/productivity/projects";
import { buildTeamSharingPayload, type TeamSharing } from "../teams/sharing/state";

/** A project without a visibility is private, unlike a team's other items. */
export const accessState = (project: Project): TeamSharing => ({
  visibility: project.visibility ?? "private",
  memberAccess: project.memberAccess ?? "view",
  sharedWithUserIds: project.sharedWithUserIds ?? [],
  editorUserIds: project.editorUserIds ?? [],
});

export function buildProjectAccessPatch(access: Parameters<typeof buildTeamSharingPayload>[0]): TeamSharing {
  const patch = buildTeamSharingPayload(access);
  const shared = new Set(patch.sharedWithUserIds);
  return {
    ...patch,
    sharedWithUserIds: [...shared],
    editorUserIds: [...new Set(patch.editorUserIds)].filter((id) => shared.has(id)),
  };
}
