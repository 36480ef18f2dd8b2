import { expect, it } from "vitest";
import { aRequest } from "../../testing/approvals";
import {
  appendApprovalsPage,
  approvalStepCaption,
  buildApprovalChain,
  countWaitingOnUser,
  upsertApproval,
} from "./model";
import { buildApprovalUpdatePayload, canEditApproval } from "./rules";

it("counts the approval requests that wait for the user now", () => {
  const items = [aRequest("a"), aRequest("b", { currentApproverIndex: 5 }), aRequest("c", { status: "cancelled" })];
  expect([countWaitingOnUser(items, "maja"), countWaitingOnUser(items, undefined)]).toEqual([1, 0]);
  expect(items.map(approvalStepCaption)).toEqual(["Step 1 of 2", "Step 2 of 2", null]);
});

it("lists each approval request only once, from a further page or a change", () => {
  const [a, b, c, decided] = [aRequest("a"), aRequest("b"), aRequest("c"), aRequest("b", { status: "approved" })];
  const page = appendApprovalsPage({ items: [a], nextCursor: "a" }, { items: [b, a], nextCursor: null });
  expect(page).toEqual({ items: [a, b], nextCursor: null });
  expect(upsertApproval(page, decided, true).items).toEqual([a, decided]);
  expect(upsertApproval(page, c, true).items).toEqual([c, a, b]);
  expect(upsertApproval(page, c, false)).toBe(page);
});

const decided = (userId: string, decision: "approved" | "rejected" = "approved") => ({
  userId,
  decision,
  comment: null,
  decidedAt: "2026-01-05T08:00:00.000Z",
});

it.each([
  ["pending", [decided("maja")], "approved waiting next"],
  ["pending", [decided("priya")], "next waiting next"],
  ["rejected", [decided("maja"), decided("priya", "rejected")], "approved rejected skipped"],
  ["cancelled", [], "skipped skipped skipped"],
] as const)("reads the chain of a %s request from the decisions %j", (status, decisions, states) => {
  const chain = { approverUserIds: ["maja", "priya", "maja"], currentApproverIndex: 1, decisions: [...decisions] };
  expect(buildApprovalChain({ ...chain, status }).map(({ state }) => state)).toEqual(states.split(" "));
});

it.each([
  ["pending", "jonas", false, true],
  ["pending", "maja", false, false],
  ["pending", undefined, true, true],
  ["approved", "jonas", true, false],
] as const)("a %s request, to %s, managing flows: %s, is editable: %s", (status, userId, managesFlows, editable) => {
  expect(canEditApproval(aRequest("a", { status }), userId, managesFlows)).toBe(editable);
});

it.each([
  [{ title: " Signs " }, { title: "Signs" }],
  [{ description: " " }, { description: null }],
  [{ approverUserIds: ["priya", "maja"] }, { approverUserIds: ["priya", "maja"] }],
])("sends the edit %j as %j", (edit, sent) => expect(buildApprovalUpdatePayload(edit)).toEqual(sent));
