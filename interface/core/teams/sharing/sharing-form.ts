import type { SharingVisibility } from "@shared/common/sharing";
import { useState } from "react";
import { buildTeamSharingPayload, readTeamSharingState, type TeamSharing, validateTeamSharingState } from "./state";

type SharedItem = Parameters<typeof readTeamSharingState>[0];

const NOT_SHARED = readTeamSharingState({});

/** Nothing at all outside of a team. */
export const buildSharingPayloadForScope = (isTeamScope: boolean, sharing: TeamSharing): Partial<TeamSharing> =>
  isTeamScope ? buildTeamSharingPayload(sharing) : {};

/** Who sees a thing that is being created, and one that is being edited. Only a team's things have such fields. */
export function useProductivitySharingForm() {
  const create = useSharingValue();
  const edit = useSharingValue();
  const [sharingFormError, setSharingFormError] = useState<string | null>(null);

  const validate = (isTeamScope: boolean, sharing: TeamSharing) => {
    const error = isTeamScope ? validateTeamSharingState(sharing) : null;
    if (error) {
      setSharingFormError(error);
    }
    return error === null;
  };
  return {
    createVisibility: create.sharing.visibility,
    setCreateVisibility: create.setVisibility,
    createSharedWithUserIds: create.sharing.sharedWithUserIds,
    setCreateSharedWithUserIds: create.setSharedWithUserIds,
    editVisibility: edit.sharing.visibility,
    setEditVisibility: edit.setVisibility,
    editSharedWithUserIds: edit.sharing.sharedWithUserIds,
    setEditSharedWithUserIds: edit.setSharedWithUserIds,
    createSharing: create.sharing,
    editSharing: edit.sharing,
    sharingFormError,
    setSharingFormError,
    clearSharingError: () => setSharingFormError(null),
    resetCreateSharing() {
      create.set(NOT_SHARED);
      setSharingFormError(null);
    },
    loadEditSharing(item: SharedItem) {
      edit.set(readTeamSharingState(item));
      setSharingFormError(null);
    },
    validateCreateSharing: (isTeamScope: boolean) => validate(isTeamScope, create.sharing),
    validateEditSharing: (isTeamScope: boolean) => validate(isTeamScope, edit.sharing),
    createSharingPayload: (isTeamScope: boolean) => buildSharingPayloadForScope(isTeamScope, create.sharing),
    editSharingPayload: (isTeamScope: boolean) => buildSharingPayloadForScope(isTeamScope, edit.sharing),
  };
}

/** These forms give no right to edit. */
function useSharingValue() {
  const [sharing, setSharing] = useState(NOT_SHARED);
  return {
    sharing,
    set: ({ visibility, sharedWithUserIds }: TeamSharing) =>
      setSharing({ ...NOT_SHARED, visibility, sharedWithUserIds }),
    setVisibility: (visibility: SharingVisibility) => setSharing((before) => ({ ...before, visibility })),
    setSharedWithUserIds: (sharedWithUserIds: string[]) => setSharing((before) => ({ ...before, sharedWithUserIds })),
  };
}
