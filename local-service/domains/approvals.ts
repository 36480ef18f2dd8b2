import { approvalsApi } from "@shared/api/approvals";
import {
  type ApprovalInvolvement,
  type ApprovalRequest,
  type ApprovalSubjectKind,
  type ApprovalSubjectSummary,
  approvalRequestSchema,
} from "@shared/company/approvals";
import type { Row } from "../access";
import { Records } from "../records";
import { refuse } from "../refusal";
import { type Caller, serve } from "../routes";
import type { Service } from "../state";
import { notify } from "./notifications";
import { companyOf, demand } from "./org-records";
import { projects } from "./project-records";
import { tasks } from "./task-records";
import { teams } from "./team-records";
import { templates } from "./templates";

export const approvals = new Records("approvals", approvalRequestSchema, {
  missing: "APPROVAL_NOT_FOUND",
  event: "approvals.changed",
  isGranted: (_, { requesterUserId, approverUserIds }, userId) =>
    [requesterUserId, ...approverUserIds].includes(userId),
});

const subjectsOf = (kind: ApprovalSubjectKind) => ({ task: tasks, project: projects, template: templates })[kind];

/** Returns what the request is about in its current state, or undefined if that was deleted. */
export function findSubject(
  service: Service,
  { kind, id }: Pick<ApprovalSubjectSummary, "kind" | "id">,
): ApprovalSubjectSummary | undefined {
  const row = subjectsOf(kind).find(service, id);
  const team = row?.team ? teams.find(service, row.team)?.record : null;
  if (!row || team === undefined) {
    return undefined;
  }
  const teamId = team?.parentTeamId ? team.id : null;
  return { kind, id, title: row.record.title, meta: team?.name ?? null, teamId, deleted: false };
}

const show = ({ service }: Caller, request: ApprovalRequest): ApprovalRequest => ({
  ...request,
  subject: findSubject(service, request.subject) ?? { ...request.subject, deleted: true },
});

/** Notifies the approver whose turn it is, or the requester after the decision. Returns the request for the client. */
function announce(call: Caller, request: ApprovalRequest): ApprovalRequest {
  const { service, user } = call;
  const { id: approvalId, rootTeamId, status, title, approverUserIds, currentApproverIndex: turn } = request;
  const notice = { body: title, metadata: { rootTeamId, approvalId } };
  if (status === "pending") {
    const to = approverUserIds.slice(turn, turn + 1);
    notify(service, { to, by: user.id }, { ...notice, type: "approval_requested", title: "Your approval is needed" });
  } else {
    const to = [request.requesterUserId];
    notify(service, { to, by: user.id }, { ...notice, type: "approval_decided", title: `Your request was ${status}` });
  }
  return show(call, request);
}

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
    return { items: items.map((request) => show(call, request)), nextCursor };
  },

  getRequest: (call) => show(call, approvals.get(call)),

  createRequest(call) {
    const { service, user, body } = call;
    const { subjectKind: kind, subjectId: id } = body;
    // Throws if the user may not see the subject.
    subjectsOf(kind).get({ ...call, team: null, id });
    const subject = findSubject(service, { kind, id }) ?? refuse(404, "TEAM_NOT_FOUND");
    if (approvals.all(service).some(({ record }) => record.status === "pending" && record.subjectId === id)) {
      refuse(409, "APPROVAL_DUPLICATE");
    }
    const asked = { rootTeamId: companyOf(call).id, requesterUserId: user.id, subject };
    return announce(call, approvals.create(call, { ...asked, status: "pending", currentApproverIndex: 0 }));
  },

  updateRequest(call) {
    const row = reachOwn(call);
    const restart = call.body.approverUserIds && { currentApproverIndex: 0, decisions: [] };
    const request = approvals.change(call.service, row, { ...call.body, ...restart });
    return restart ? announce(call, request) : show(call, request);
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
    const decided = approvals.change(service, row, {
      decisions: [...request.decisions, { userId: user.id, decision, comment, decidedAt: new Date().toISOString() }],
      ...(ends ? { status: decision } : { currentApproverIndex: next }),
    });
    return announce(call, decided);
  },

  cancelRequest: (call) => show(call, approvals.change(call.service, reachOwn(call), { status: "cancelled" })),
});
