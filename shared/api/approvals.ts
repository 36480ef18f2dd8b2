import {
  approvalDecisionRequestSchema,
  approvalRequestListQuerySchema,
  approvalRequestListResponseSchema,
  approvalRequestPatchSchema,
  approvalRequestSchema,
  newApprovalRequestSchema,
} from "../company/approvals";
import { domain, op } from "./operation";

const request = { answer: approvalRequestSchema };

export const approvalsApi = domain("approvals", {
  listRequests: op("GET /org/:rootTeamId/approvals", {
    query: approvalRequestListQuerySchema,
    answer: approvalRequestListResponseSchema,
    shared: true,
  }),
  getRequest: op("GET /org/:rootTeamId/approvals/:requestId", { ...request, shared: true }),
  createRequest: op("POST /org/:rootTeamId/approvals", { body: newApprovalRequestSchema, ...request, once: true }),
  updateRequest: op("PATCH /org/:rootTeamId/approvals/:requestId", { body: approvalRequestPatchSchema, ...request }),
  decideRequest: op("POST /org/:rootTeamId/approvals/:requestId/decide", {
    body: approvalDecisionRequestSchema,
    ...request,
    once: true,
  }),
  cancelRequest: op("POST /org/:rootTeamId/approvals/:requestId/cancel", { ...request, once: true }),
});
