import { z } from "zod";
import type { TeamInvitation } from "./invitations";

/**
 * The invitation codes that were created on this device. The service only returns a code when it is created, so the
 * lists of invitations don't contain it.
 */
const entrySchema = z.object({
  inviteId: z.string(),
  teamId: z.string(),
  inviteCode: z.string(),
  expiresAt: z.string(),
});
export type StoredInviteCodeEntry = z.infer<typeof entrySchema>;

export interface StoredInviteCodeStore {
  readonly entries: readonly StoredInviteCodeEntry[];
}

export const EMPTY_STORED_INVITE_CODE_STORE: StoredInviteCodeStore = { entries: [] };

/** Also removes entries with an invalid date. */
export const pruneExpiredInviteCodeEntries = (
  entries: readonly StoredInviteCodeEntry[],
  nowMs = Date.now(),
): StoredInviteCodeEntry[] => entries.filter((entry) => Date.parse(entry.expiresAt) > nowMs);

export const storedInviteCodeEntryFromInvitation = (invitation: TeamInvitation): StoredInviteCodeEntry | null =>
  invitation.email || !invitation.inviteCode
    ? null
    : {
        inviteId: invitation.id,
        teamId: invitation.teamId,
        inviteCode: invitation.inviteCode,
        expiresAt: invitation.expiresAt,
      };

export const removeStoredInviteCodeEntry = (store: StoredInviteCodeStore, inviteId: string): StoredInviteCodeStore => ({
  entries: store.entries.filter((entry) => entry.inviteId !== inviteId),
});

export const upsertStoredInviteCodeEntry = (
  store: StoredInviteCodeStore,
  entry: StoredInviteCodeEntry,
): StoredInviteCodeStore => ({
  entries: [...removeStoredInviteCodeEntry(store, entry.inviteId).entries, entry],
});

/** The codes by the id of the invitation. */
export const storedInviteCodesForTeam = (
  store: StoredInviteCodeStore,
  teamId: string,
  nowMs = Date.now(),
): ReadonlyMap<string, string> =>
  new Map(
    pruneExpiredInviteCodeEntries(store.entries, nowMs)
      .filter((entry) => entry.teamId === teamId)
      .map((entry) => [entry.inviteId, entry.inviteCode]),
  );

export const mergeStoredInviteCodesIntoInvitations = (
  invitations: readonly TeamInvitation[],
  storedByInviteId: ReadonlyMap<string, string>,
): TeamInvitation[] =>
  invitations.map((invitation) => {
    const inviteCode = storedByInviteId.get(invitation.id);
    return invitation.inviteCode || invitation.email || !inviteCode ? invitation : { ...invitation, inviteCode };
  });

const storeSchema = z.object({ entries: z.array(z.unknown()) });

/** Reads the stored codes and skips invalid entries. */
export function parseStoredInviteCodeStore(raw: unknown): StoredInviteCodeStore {
  const store = storeSchema.safeParse(raw);
  if (!store.success) {
    return EMPTY_STORED_INVITE_CODE_STORE;
  }
  const entries = store.data.entries.flatMap((entry) => entrySchema.safeParse(entry).data ?? []);
  return { entries: pruneExpiredInviteCodeEntries(entries) };
}
