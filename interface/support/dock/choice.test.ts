import type { SupportTicketStatus, SupportTicketSummary } from "@shared/support/tickets";
import { expect, it } from "vitest";
import { dismissHomeSupportTicket, parseHomeSupportDismissals, resolveHomeSupportTicket } from "./choice";

const day = (number: number) => `2026-01-0${number}T08:00:00.000Z`;
const ticket = (id: string, status: SupportTicketStatus, changedOn: number): SupportTicketSummary => ({
  id,
  status,
  category: "bugs",
  subject: id,
  createdAt: day(1),
  updatedAt: day(changedOn),
  lastMessageAt: null,
  lastMessagePreview: null,
});

it("chooses the open ticket that changed last, whichever waits for the user", () => {
  const tickets = [ticket("a", "awaiting_user", 2), ticket("b", "open", 3), ticket("c", "closed", 4)];
  expect(resolveHomeSupportTicket(tickets, {})).toEqual({
    ticket: tickets[1],
    otherOpenCount: 1,
    awaitingUser: false,
    autoShow: true,
  });
});

it.each([
  ["awaiting_user", 2, false],
  ["awaiting_staff", 3, false],
  ["awaiting_user", 3, true],
] as const)("hidden on day 2, then %s on day %i: shown is %s", (status, changedOn, autoShow) => {
  const dismissals = dismissHomeSupportTicket({ gone: day(1) }, ticket("a", "awaiting_user", 2), ["a"]);
  expect(dismissals).toEqual({ a: day(2) });
  expect(resolveHomeSupportTicket([ticket("a", status, changedOn)], dismissals).autoShow).toBe(autoShow);
});

it.each([null, '["x"]', "null", "x", '"text"', '{"":"x","a":1,"b":""}'])("finds no dismissal in %j", (raw) =>
  expect(parseHomeSupportDismissals(raw)).toEqual({}),
);

it("keeps the ticket in which a reply is being typed, also when it closes", () => {
  const tickets = [ticket("typed", "closed", 1), ticket("newer", "open", 3)];
  const choice = resolveHomeSupportTicket(tickets, {}, "typed");
  expect([choice.ticket?.id, choice.otherOpenCount]).toEqual(["typed", 1]);
});
