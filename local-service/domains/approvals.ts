import { approvalsApi } from "@shared/api/approvals";
import { type ApprovalInvolvement, type ApprovalRequest, approvalRequestSchema } from "@shared/company/approvals";
import type { Row } from "../access";
import { Records } from "../records";
import { refuse } from "../refusal";
import { type Caller, serve } from "../routes";
import { companyOf, demand } from "./org-records";

export const approvals = new Records("approvals", approvalRequestSchema, {
  missing: "APPROVAL_NOT_FOUND",
  event: "approvals.changed",
});

const isTurnOf = ({ status, approverUserIds, currentApproverIndex }: ApprovalRequest, userId: string) =>
  status === "pending" && approverUserIds[currentApproverIndex] === userId;

const INVOLVES: Readonly<Record<ApprovalInvolvement, typeof isTurnOf>> = {
  waiting_on_me: isTurnOf,
  requested_by_me: ({ requesterUserId }, userId) => requesterUserId === userId,
};

function reachPending(call: Caller): Row<ApprovalRequest> {
  const row = approvals.reach(call);
  return row.record.status === "pending" ? row : refuse(409, "APPROVAL_ALREADY_DECIDED");
}

function reachOwn(call: Caller): Row<ApprovalRequest> {
  const row = reachPending(call);
  if (row.owner !== call.user.id) {
    demand(call, "manageApprovalFlows");
  }
  return row;
}

export const approvalRoutes = serve(approvalsApi, {
  listRequests(call) {
    const { involvement, ...query } = call.query;
    const { items, nextCursor = null } = approvals.page(
      { ...call, query: { ...query, newestFirst: true } },
      (request) => !involvement || INVOLVES[involvement](request, call.user.id),
    );
    return { items, nextCursor };
  },

  getRequest: approvals.get,

  createRequest(call) {
    const { subjectKind: kind, subjectId: id, title } = call.body;
    return approvals.create(call, {
      rootTeamId: companyOf(call).id,
      requesterUserId: call.user.id,
      status: "pending",
      currentApproverIndex: 0,
      subject: { kind, id, title, meta: null, teamId: null, deleted: false },
    });
  },

  updateRequest(call) {
    const row = reachOwn(call);
    const restart = call.body.approverUserIds && { currentApproverIndex: 0, decisions: [] };
    return approvals.change(call.service, row, { ...call.body, ...restart });
  },

  decideRequest(call) {
    const { service, user, body } = call;
    const row = reachPending(call);
    const { record: request } = row;
    if (!isTurnOf(request, user.id)) {
      return refuse(403, "FORBIDDEN");
    }
    const { decision, comment = null } = body;
    const next = request.currentApproverIndex + 1;
    const ends = decision === "rejected" || next === request.approverUserIds.length;
    return approvals.change(service, row, {
      decisions: [...request.decisions, { userId: user.id, decision, comment, decidedAt: new Date().toISOString() }],
      ...(ends ? { status: decision } : { currentApproverIndex: next }),
    });
  },

  cancelRequest: (call) => approvals.change(call.service, reachOwn(call), { status: "cancelled" }),
});
