import { randomInt } from "node:crypto";
import type { teamsApi } from "@shared/api/teams";
import type { TeamInvitation } from "@shared/teams/invitations";
import {
  INVITE_CODE_ALPHABET,
  INVITE_CODE_LENGTH,
  inviteUsesRemaining,
  normalizeInviteCode,
} from "@shared/teams/invite-codes";
import { type Account, accounts, findByEmail } from "../accounts";
import { refuse } from "../refusal";
import type { Caller, Handlers } from "../routes";
import type { Service } from "../state";
import { admit, checkBelowCaller, checkRole, newMember } from "./team-members";
import { announceInvitation, announceJoinDecision } from "./team-notices";
import { teamFor } from "./team-people";
import { invitations, joinRequests, teams } from "./team-records";

export const newInviteCode = () =>
  Array.from({ length: INVITE_CODE_LENGTH }, () => INVITE_CODE_ALPHABET[randomInt(INVITE_CODE_ALPHABET.length)]).join(
    "",
  );

const isPast = (moment: string) => Date.parse(moment) <= Date.now();
const isWithdrawn = ({ status }: TeamInvitation) => status === "revoked" || status === "declined";
const isExhausted = ({ maxUses, useCount }: TeamInvitation) => inviteUsesRemaining(maxUses, useCount) === 0;

/** An invitation as it appears in lists, without its code. */
function listed({ inviteCode, ...invitation }: TeamInvitation): TeamInvitation {
  const { status, expiresAt } = invitation;
  return { ...invitation, status: status === "pending" && isPast(expiresAt) ? "expired" : status };
}

function findCode(service: Service, code: string) {
  const wanted = normalizeInviteCode(code);
  const row = invitations.all(service).find(({ record }) => record.inviteCode === wanted);
  return row ?? refuse(404, "INVITE_NOT_FOUND");
}

/** Returns the invitation with this code. Only the user with the invited email address can use it, if there is one. */
function invitationFor({ service, user, body }: Caller & { body: { code: string } }) {
  const row = findCode(service, body.code);
  const { email, expiresAt } = row.record;
  if (email && email.toLowerCase() !== user.email.toLowerCase()) {
    return refuse(403, "INVITE_EMAIL_MISMATCH");
  }
  if (isWithdrawn(row.record)) {
    return refuse(410, "INVITE_REVOKED");
  }
  if (isPast(expiresAt)) {
    return refuse(410, "INVITE_EXPIRED");
  }
  return isExhausted(row.record) ? refuse(410, "INVITE_EXHAUSTED") : row;
}

export function askToJoin(service: Service, user: Account, teamId: string, message: string | null = null) {
  const { username, displayName, avatarUrl } = user;
  const request = { username, displayName, avatarUrl, message };
  return joinRequests.insert(service, { owner: user.id, team: teamId }, request);
}

function requestFor(call: Caller & { path: { requestId: string } }) {
  const team = teamFor(call, "manager");
  const row = joinRequests.find(call.service, call.path.requestId);
  return row?.team === team.id ? { team, row } : refuse(404, "TEAM_JOIN_REQUEST_NOT_FOUND");
}

type AdmissionOperation = Extract<
  keyof Handlers<typeof teamsApi>,
  `${string}Invitation${string}` | `${string}JoinRequest${string}`
>;

export const admissionHandlers: Pick<Handlers<typeof teamsApi>, AdmissionOperation> = {
  listInvitations(call) {
    const team = teamFor(call, "manager", "inviteMembers");
    const rows = invitations.all(call.service).filter((row) => row.team === team.id);
    return { invitations: rows.map(({ record }) => listed(record)) };
  },

  createInvitation(call) {
    const { service, user, body } = call;
    const { userId, expiresInSeconds, ...rest } = body;
    const team = teamFor(call, "manager", "inviteMembers");
    checkRole(body.role, body.guestGrants);
    checkBelowCaller(call, team, body.role, "inviteMembers");
    const email = body.email ?? (userId ? accounts.find(service, userId)?.record.email : null) ?? null;
    const invitee = email ? findByEmail(service, email) : undefined;
    if (team.members.some((member) => member.userId === invitee?.id)) {
      return refuse(409, "ALREADY_MEMBER");
    }
    const isSame = (other: TeamInvitation) => other.email === email && listed(other).status === "pending";
    if (email && invitations.all(service).some((row) => row.team === team.id && isSame(row.record))) {
      return refuse(409, "DUPLICATE_INVITE");
    }
    const inviteCode = newInviteCode();
    const sentAt = email ? new Date().toISOString() : undefined;
    const expiresAt = new Date(Date.now() + expiresInSeconds * 1000).toISOString();
    const draft = {
      ...rest,
      email,
      inviteCode,
      sentAt,
      expiresAt,
      status: "pending",
      useCount: 0,
      invitedById: user.id,
    };
    const invitation = invitations.insert(service, { owner: user.id, team: team.id }, draft);
    if (!email) {
      return invitation;
    }
    service.mails.push({ to: email, subject: `Join ${team.name}`, token: inviteCode });
    announceInvitation(service, team, invitation);
    return listed(invitation);
  },

  revokeInvitation(call) {
    const team = teamFor(call, "manager", "inviteMembers");
    const row = invitations.find(call.service, call.path.inviteId);
    if (row?.team !== team.id || row.record.status !== "pending") {
      return refuse(404, "TEAM_INVITATION_NOT_FOUND");
    }
    invitations.change(call.service, row, { status: "revoked" });
    return { message: "Invitation revoked" };
  },

  previewInvitation({ service, query }) {
    const { record } = findCode(service, query.code);
    if (isWithdrawn(record)) {
      return refuse(410, "INVITE_REVOKED");
    }
    const team = teams.find(service, record.teamId)?.record ?? refuse(404, "INVITE_NOT_FOUND");
    return {
      ...record,
      teamName: team.name,
      teamPrivacy: team.privacy,
      isExpired: isPast(record.expiresAt),
      isExhausted: isExhausted(record),
    };
  },

  acceptInvitation(call) {
    const { service, user } = call;
    const row = invitationFor(call);
    const { role, customRoleIds, guestGrants, teamId } = row.record;
    const team = teams.find(service, teamId)?.record ?? refuse(404, "INVITE_NOT_FOUND");
    const membership = admit(service, team, newMember(user.id, role, { customRoleIds, guestGrants }));
    const used = { ...row.record, useCount: row.record.useCount + 1 };
    invitations.change(service, row, { useCount: used.useCount, status: isExhausted(used) ? "accepted" : "pending" });
    return { team: { ...team, callerRole: role }, membership };
  },

  declineInvitation(call) {
    const row = invitationFor(call);
    if (row.record.email) {
      invitations.change(call.service, row, { status: "declined" });
    }
    return { message: "Invitation declined" };
  },

  listJoinRequests(call) {
    const team = teamFor(call, "manager");
    const rows = joinRequests.all(call.service).filter((row) => row.team === team.id);
    return { requests: rows.map(({ record }) => record) };
  },

  approveJoinRequest(call) {
    const { team, row } = requestFor(call);
    admit(call.service, team, newMember(row.record.userId, "member"));
    announceJoinDecision(call.service, team, row.record, "approved");
    return { message: "Request approved" };
  },

  declineJoinRequest(call) {
    const { team, row } = requestFor(call);
    joinRequests.remove(call.service, row);
    announceJoinDecision(call.service, team, row.record, "declined");
    return { message: "Request declined" };
  },
};
