import { parseJson } from "@shared/common/parse-json";
import type { TeamInvitation } from "@shared/teams/invitations";
import {
  mergeStoredInviteCodesIntoInvitations,
  parseStoredInviteCodeStore,
  pruneExpiredInviteCodeEntries,
  removeStoredInviteCodeEntry,
  type StoredInviteCodeStore,
  storedInviteCodeEntryFromInvitation,
  storedInviteCodesForTeam,
  upsertStoredInviteCodeEntry,
} from "@shared/teams/stored-invite-codes";
import { readStoredText, writeStoredText } from "../../../base/stored-text";
import { createTeamListSection } from "./section";

/** Only for those who may invite. The service lists no codes: those made on this device are filled in. */
export const teamInvitations = createTeamListSection(["members"], async (teamId) =>
  enrichInvitationsWithStoredCodes(teamId, (await window.teams.listInvitations(teamId)).invitations),
);

/** For one that was just created. It goes to the end of its team's list. */
export function upsertTeamInvitation(invitation: TeamInvitation): void {
  rememberPendingInviteCode(invitation);
  teamInvitations.commit((list) => [...list.filter(({ id }) => id !== invitation.id), invitation], invitation.teamId);
}

/** For one that was just revoked. */
export function removeTeamInvitation(teamId: string, invitationId: string): void {
  forgetPendingInviteCode(invitationId);
  teamInvitations.commit((list) => list.filter(({ id }) => id !== invitationId), teamId);
}

const STORAGE_KEY = "tarnivex:pending-invite-codes:v1";

const readStore = () => parseStoredInviteCodeStore(parseJson(readStoredText(STORAGE_KEY)));

const writeStore = ({ entries }: StoredInviteCodeStore) =>
  writeStoredText(STORAGE_KEY, JSON.stringify({ entries: pruneExpiredInviteCodeEntries(entries) }));

function rememberPendingInviteCode(invitation: TeamInvitation): void {
  const entry = storedInviteCodeEntryFromInvitation(invitation);
  if (entry) {
    writeStore(upsertStoredInviteCodeEntry(readStore(), entry));
  }
}

const forgetPendingInviteCode = (invitationId: string) =>
  writeStore(removeStoredInviteCodeEntry(readStore(), invitationId));

const enrichInvitationsWithStoredCodes = (teamId: string, invitations: readonly TeamInvitation[]) =>
  mergeStoredInviteCodesIntoInvitations(invitations, storedInviteCodesForTeam(readStore(), teamId));
