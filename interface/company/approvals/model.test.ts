import type { ApprovalRequest } from "@shared/company/approvals";
import { expect, it } from "vitest";
import { maja } from "../../testing/bridge";
import { appendApprovalsPage, approvalStepCaption, countWaitingOnUser, upsertApproval } from "./model";

const request = (id: string, more: Partial<ApprovalRequest> = {}): ApprovalRequest => ({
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

it("counts what waits on the user now, and nothing for nobody", () => {
  const items = [request("a"), request("b", { currentApproverIndex: 5 }), request("c", { status: "cancelled" })];
  expect([countWaitingOnUser(items, "maja"), countWaitingOnUser(items, undefined)]).toEqual([1, 0]);
  expect(items.map(approvalStepCaption)).toEqual(["Step 1 of 2", "Step 2 of 2", null]);
});

it("holds each request once, however it arrives", () => {
  const [a, b, c, decided] = [request("a"), request("b"), request("c"), request("b", { status: "approved" })];
  const page = appendApprovalsPage({ items: [a], nextCursor: "a" }, { items: [b, a], nextCursor: null });
  expect(page).toEqual({ items: [a, b], nextCursor: null });
  expect(upsertApproval(page, decided, true).items).toEqual([a, decided]);
  expect(upsertApproval(page, c, true).items).toEqual([c, a, b]);
  expect(upsertApproval(page, c, false)).toBe(page);
});
