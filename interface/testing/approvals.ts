import type { ApprovalRequest } from "@shared/company/approvals";
import { maja } from "./bridge";

/** A pending request by Jonas, to be approved by Maja and then Priya. Its title is its id. */
export const aRequest = (id: string, more: Partial<ApprovalRequest> = {}): ApprovalRequest => ({
  id,
  rootTeamId: "root",
  requesterUserId: "jonas",
  subjectKind: "task",
  subjectId: "task",
  subject: { kind: "task", id: "task", title: id, meta: null, teamId: null, deleted: false },
  status: "pending",
  title: id,
  description: null,
  approverUserIds: ["maja", "priya"],
  currentApproverIndex: 0,
  decisions: [],
  createdAt: maja.createdAt,
  updatedAt: maja.updatedAt,
  ...more,
});
