import { expect, it } from "vitest";
import { teamInvitationSchema } from "./invitations";
import {
  EMPTY_STORED_INVITE_CODE_STORE,
  mergeStoredInviteCodesIntoInvitations,
  parseStoredInviteCodeStore,
  storedInviteCodesForTeam,
  upsertStoredInviteCodeEntry,
} from "./stored-invite-codes";

const entry = { inviteId: "i", teamId: "t", inviteCode: "A7K2MP9X", expiresAt: "2999-01-01T00:00:00Z" };

it("reads the intact invite codes of a damaged file", () => {
  const past = { ...entry, expiresAt: "2020-01-01T00:00:00Z" };
  const entries = [null, "x", { ...entry, teamId: 1 }, past, { ...entry, expiresAt: "soon" }, { ...entry, extra: 1 }];
  expect(parseStoredInviteCodeStore({ entries })).toEqual({ entries: [entry] });
});

it.each([null, [], "{}", { entries: {} }])("reads a broken file of invite codes as an empty one: %o", (raw) => {
  expect(parseStoredInviteCodeStore(raw)).toBe(EMPTY_STORED_INVITE_CODE_STORE);
});

it("keeps only the latest code of each invitation", () => {
  const first = upsertStoredInviteCodeEntry(EMPTY_STORED_INVITE_CODE_STORE, entry);
  const second = upsertStoredInviteCodeEntry(first, { ...entry, inviteCode: "B7K2MP9X" });
  expect([...storedInviteCodesForTeam(second, "t")]).toEqual([["i", "B7K2MP9X"]]);
  expect(storedInviteCodesForTeam(second, "other").size).toBe(0);
  expect(first.entries).toEqual([entry]);
});

it("adds a stored code only to invitations by code that arrived without one", () => {
  const ID = "11111111-1111-1111-1111-111111111111";
  const time = "2026-03-12T08:00:00Z";
  const invitation = teamInvitationSchema.parse({
    id: ID,
    teamId: ID,
    role: "member",
    status: "pending",
    maxUses: 1,
    useCount: 0,
    expiresAt: time,
    createdAt: time,
  });
  const invitations = [invitation, { ...invitation, email: "ada@example.com" }, { ...invitation, inviteCode: "OLD" }];
  const merged = mergeStoredInviteCodesIntoInvitations(invitations, new Map([[ID, "NEW"]]));
  expect(merged.map((one) => one.inviteCode)).toEqual(["NEW", undefined, "OLD"]);
});
