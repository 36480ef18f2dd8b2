import { z } from "zod";
import { count, dateTime, email, id, normalizeNullableEmail, nullishDefault, text } from "../common/fields";
import { lifeContextSchema } from "../common/life-context";
import { INVITE_MAX_EXPIRES_SECONDS, INVITE_MAX_MAX_USES, INVITE_MIN_MAX_USES } from "./invite-codes";
import { teamGuestGrantsRequestSchema, teamGuestGrantsSchema } from "./members";
import { strictTeamRoleSchema, teamRoleSchema } from "./roles";
import { teamName, teamPrivacySchema } from "./teams";

const useLimit = z.int().min(INVITE_MIN_MAX_USES).max(INVITE_MAX_MAX_USES);
const code = text(1);

export const teamInviteStatusSchema = z.enum(["pending", "accepted", "revoked", "expired", "declined"]);

export const teamInvitationSchema = z.object({
  id,
  teamId: id,
  /** Null for invitations with a code. */
  email: z.preprocess(normalizeNullableEmail, email.nullable()),
  role: teamRoleSchema,
  customRoleIds: z.preprocess(nullishDefault([]), z.array(id)),
  guestGrants: teamGuestGrantsSchema.nullish(),
  status: teamInviteStatusSchema,
  expiresAt: dateTime,
  /** Null means unlimited. */
  maxUses: useLimit.nullable(),
  useCount: count,
  invitedById: id.optional(),
  /** Only returned when the invitation is created. */
  inviteCode: code.optional(),
  sentAt: dateTime.optional(),
  createdAt: dateTime,
});
export type TeamInvitation = z.infer<typeof teamInvitationSchema>;

export const teamInvitationListResponseSchema = z.object({ invitations: z.array(teamInvitationSchema) });

/** What people see before they accept an invitation, even without signing in. */
export const invitePreviewSchema = z.object({
  teamName: z.string(),
  teamPrivacy: teamPrivacySchema,
  role: teamRoleSchema,
  expiresAt: dateTime,
  isExpired: z.boolean(),
  maxUses: useLimit.nullable(),
  useCount: count,
  isExhausted: z.boolean(),
});
export type InvitePreview = z.infer<typeof invitePreviewSchema>;

export const acceptInvitationTeamSchema = z.object({
  id,
  name: teamName,
  lifeContext: lifeContextSchema,
  callerRole: teamRoleSchema,
});

export const acceptInvitationMembershipSchema = z.object({
  id,
  teamId: id,
  userId: id,
  role: teamRoleSchema,
  guestGrants: teamGuestGrantsSchema.nullish(),
  joinedAt: dateTime,
});

export const acceptInvitationResponseSchema = z.object({
  team: acceptInvitationTeamSchema,
  membership: acceptInvitationMembershipSchema,
});

const ONE_TARGET = "Provide at most one of email or userId";

interface Target {
  email?: string | undefined;
  userId?: string | undefined;
}
const hasOneTarget = (invitation: Target) => invitation.email === undefined || invitation.userId === undefined;

/** Without an e-mail address and user, the service creates a code. */
export const createTeamInvitationRequestSchema = z
  .object({
    email: email.optional(),
    userId: id.optional(),
    role: strictTeamRoleSchema.default("member"),
    customRoleIds: z.array(id).default([]),
    guestGrants: teamGuestGrantsRequestSchema.optional(),
    expiresInSeconds: z.int().min(1).max(INVITE_MAX_EXPIRES_SECONDS).default(INVITE_MAX_EXPIRES_SECONDS),
    maxUses: useLimit.default(1),
  })
  .refine(hasOneTarget, { path: ["email"], error: ONE_TARGET })
  .refine(hasOneTarget, { path: ["userId"], error: ONE_TARGET })
  .refine((invitation) => invitation.email === undefined || invitation.maxUses <= 1, {
    path: ["maxUses"],
    error: "Email invites allow one use only",
  })
  .refine(
    (invitation) => invitation.email !== undefined || invitation.userId === undefined || invitation.maxUses <= 1,
    { path: ["maxUses"], error: "User invites allow one use only" },
  );

/** Used as the query for the preview, and as the body for accepting or declining. */
export const inviteCodeRequestSchema = z.object({ code });
