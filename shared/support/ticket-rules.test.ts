import { describe, expect, it } from "vitest";
import {
  isUserDeletableSupportTicketMessage,
  supportTicketDetailHasChanges,
  supportTicketSummariesHaveChanges,
} from "./ticket-rules";
import type { SupportTicketAuthorKind, SupportTicketDetail, SupportTicketSummary } from "./tickets";

const createdAt = "2026-01-05T09:00:00.000Z";
const message = (id: string, authorKind: SupportTicketAuthorKind = "user") => ({
  id,
  body: id,
  authorKind,
  createdAt,
  attachments: [],
});
const ticket = {
  id: "t",
  category: "bugs",
  subject: "Crash",
  status: "open",
  createdAt,
  updatedAt: createdAt,
} as const;
const summary: SupportTicketSummary = { ...ticket, lastMessagePreview: "Hello", lastMessageAt: createdAt };

describe("a reloaded conversation", () => {
  const shown: SupportTicketDetail = { ticket, messages: [message("a"), message("b")] };

  it.each([
    ["the same", shown, false],
    ["another status", { ...shown, ticket: { ...ticket, status: "closed" } }, true],
    ["another order", { ticket, messages: [message("b"), message("a")] }, true],
    ["an edited reply", { ticket, messages: [message("a"), { ...message("b"), body: "new" }] }, true],
    ["a removed reply", { ticket, messages: [message("a")] }, true],
  ] satisfies [string, SupportTicketDetail, boolean][])("%s", (_, next, changed) =>
    expect(supportTicketDetailHasChanges(shown, next)).toBe(changed),
  );
});

describe("a reloaded list", () => {
  const other = { ...summary, id: "u" };

  it.each([
    ["another order", [other, summary], false],
    ["another time of the last message", [{ ...summary, lastMessageAt: null }, other], false],
    ["no preview any more", [{ ...summary, lastMessagePreview: null }, other], true],
    ["another ticket", [summary, { ...summary, id: "v" }], true],
    ["one ticket less", [summary], true],
  ])("%s", (_, next, changed) => expect(supportTicketSummariesHaveChanges([summary, other], next)).toBe(changed));
});

it("lets users remove their own replies while the ticket is open, never its opening message", () => {
  const thread = [message("opening"), message("answer", "staff"), message("reply")];
  const removable = (status: "awaiting_staff" | "closed") =>
    thread.filter((entry) => isUserDeletableSupportTicketMessage(thread, entry, status)).map(({ id }) => id);
  expect(removable("awaiting_staff")).toEqual(["reply"]);
  expect(removable("closed")).toEqual([]);
});
