import { expect, it } from "vitest";
import { createTeamInvitationRequestSchema, teamInvitationSchema } from "./invitations";

const ID = "11111111-1111-1111-1111-111111111111";
const now = "2026-03-12T08:00:00Z";
const stored = { id: ID, teamId: ID, role: "member", status: "pending", useCount: 0, expiresAt: now, createdAt: now };

it.each([
  [{ email: "", maxUses: null }, true],
  [{ email: 7, maxUses: 100 }, true],
  [{ email: "someone", maxUses: 1 }, false],
  [{ maxUses: 0 }, false],
  [{ maxUses: 101 }, false],
])("reads an invitation with %o: %s", (part, valid) => {
  const read = teamInvitationSchema.safeParse({ ...stored, ...part });
  expect(read.success).toBe(valid);
  expect(read.data?.email ?? null).toBeNull();
});

const email = "ada@example.com";
it.each([
  [{ maxUses: 100 }, []],
  [{ userId: ID }, []],
  [{ userId: ID, maxUses: 2 }, ["maxUses: User invites allow one use only"]],
  [
    { email, userId: ID, maxUses: 5 },
    [
      "email: Provide at most one of email or userId",
      "userId: Provide at most one of email or userId",
      "maxUses: Email invites allow one use only",
    ],
  ],
])("checks who is invited, and how often: %o", (request, expected) => {
  const issues = createTeamInvitationRequestSchema.safeParse(request).error?.issues ?? [];
  expect(issues.map((issue) => `${issue.path}: ${issue.message}`)).toEqual(expected);
});
