import type { ApprovalRequest } from "@shared/company/approvals";
import { maja } from "./bridge";

/** Pending, from Jonas to Maja and then Priya, and titled as its id. */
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
