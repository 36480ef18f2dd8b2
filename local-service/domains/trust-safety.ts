/*
 * Handles reports about content, blocks between users and moderators' warnings, each in its own
 * collection. Handlers check a request step by step and refuse at the first problem, so the order
 * of the checks decides which error the client gets. Warnings don't start with a request here:
 * warnUser creates them, and the routes only show and acknowledge them.
 */
import { trustSafetyApi } from "@shared/api/trust-safety";
import { dateTime, id } from "@shared/common/fields";
import {
  CONTENT_REPORT_SUBJECT_TYPE_LABELS,
  type CreateContentReportRequest,
  contentReportSchema,
} from "@shared/support/reports";
import { z } from "zod";
import { accounts } from "../accounts";
import { Records } from "../records";
import { refuse } from "../refusal";
import { type Caller, serve } from "../routes";
import type { Service } from "../state";
import { notify } from "./notifications";

export const reports = new Records("content-reports", contentReportSchema, { missing: "NOT_FOUND" });

export const blocks = new Records("user-blocks", z.object({ id, blockedUserId: id, createdAt: dateTime }), {
  missing: "USER_NOT_BLOCKED",
});

const storedWarningSchema = z.object({
  id,
  reason: z.string(),
  notificationId: id,
  createdAt: dateTime,
  acknowledgedAt: dateTime.nullable(),
});
const warnings = new Records("account-warnings", storedWarningSchema, { missing: "ACCOUNT_WARNING_NOT_FOUND" });

/** Warns a user as a moderator would. The client shows the warning until the user has acknowledged it. */
export function warnUser(service: Service, userId: string, reason: string) {
  // The notification is sent first because the warning stores its id. Only one user is addressed,
  // so the first result is the one needed.
  const [told] = notify(service, { to: [userId] }, { type: "account_warning", title: "Account warning", body: reason });
  return warnings.insert(service, { owner: userId, team: null }, { reason, notificationId: told?.id });
}

/**
 * blocks.all covers the blocks of all users, so the owner has to be compared too. Otherwise,
 * somebody else's block of the same person would count.
 */
const findBlock = (call: Caller) =>
  blocks
    .all(call.service)
    .find(({ owner, record }) => owner === call.user.id && record.blockedUserId === call.path.userId);

/**
 * For a profile, the name comes from the account, and a missing account is refused. For other
 * subjects, the label sent with the report is used, or else the general label of the subject's
 * type.
 */
function nameSubject({ service }: Caller, { subjectType, subjectId, context }: CreateContentReportRequest): string {
  if (subjectType === "user_profile") {
    return accounts.find(service, subjectId)?.record.username ?? refuse(404, "REPORT_SUBJECT_NOT_FOUND");
  }
  return context?.snapshot?.displayLabel ?? CONTENT_REPORT_SUBJECT_TYPE_LABELS[subjectType];
}

export const trustSafetyRoutes = serve(trustSafetyApi, {
  createReport(call) {
    const { user, body } = call;
    if (body.subjectId === user.id) {
      return refuse(400, "REPORT_SELF_NOT_ALLOWED");
    }
    const subjectLabel = nameSubject(call, body);
    // A second report on the same subject is a duplicate only if the reason is the same too. With
    // another reason, it is accepted.
    if (reports.list(call).some(({ subjectId, reason }) => subjectId === body.subjectId && reason === body.reason)) {
      return refuse(409, "REPORT_DUPLICATE");
    }
    return reports.create(call, { subjectLabel, status: "pending" });
  },

  listMyReports(call) {
    const { items, nextCursor = null } = reports.page({ ...call, query: { ...call.query, newestFirst: true } });
    return { reports: items, nextCursor };
  },

  // Refuses in this order: the user's own id with 400, an unknown account with 404, an existing
  // block with 409. The block belongs to the user who blocks, which is what findBlock compares.
  blockUser(call) {
    const { service, user, id: userId } = call;
    if (userId === user.id) {
      return refuse(400, "BLOCK_SELF_NOT_ALLOWED");
    }
    if (!accounts.find(service, userId)) {
      return refuse(404, "USER_NOT_FOUND");
    }
    if (findBlock(call)) {
      return refuse(409, "USER_ALREADY_BLOCKED");
    }
    const { createdAt } = blocks.insert(service, { owner: user.id, team: null }, { blockedUserId: userId });
    return { userId, blockedAt: createdAt };
  },

  unblockUser(call) {
    blocks.remove(call.service, findBlock(call) ?? refuse(404, "USER_NOT_BLOCKED"));
    return { userId: call.id, unblockedAt: new Date().toISOString() };
  },

  listBlocks: (call) => ({
    blocks: blocks.list(call).flatMap(({ blockedUserId, createdAt }) => {
      // Blocks whose account can't be found are left out of the answer, but their records stay.
      const blocked = accounts.find(call.service, blockedUserId)?.record;
      return blocked
        ? [{ userId: blocked.id, username: blocked.username, avatarUrl: blocked.avatarUrl, blockedAt: createdAt }]
        : [];
    }),
  }),

  getPendingAccountWarning(call) {
    // Gives out one unacknowledged warning at a time. Once it is acknowledged, the next request
    // returns another one, or null if none is left.
    const [warning] = warnings.list(call, ({ acknowledgedAt }) => acknowledgedAt === null);
    return { warning: warning ? { ...warning, warnedAt: warning.createdAt } : null };
  },

  acknowledgeAccountWarning(call) {
    const row = warnings.reach(call);
    // A repeated request is refused, so the time of the first acknowledgement is kept.
    if (row.record.acknowledgedAt !== null) {
      return refuse(409, "ACCOUNT_WARNING_ALREADY_ACKNOWLEDGED");
    }
    const acknowledgedAt = new Date().toISOString();
    warnings.change(call.service, row, { acknowledgedAt });
    return { acknowledgedAt };
  },
});
