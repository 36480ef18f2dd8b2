// @vitest-environment jsdom
import type { SupportTicketMessage } from "@shared/support/tickets";
import { expect, it, vi } from "vitest";
import { clearClientDataCaches } from "../../data/client-caches";
import { installBridge } from "../../testing/bridge";
import { createdTicket } from "../../testing/settings";
import { composeSupportTicketBody, submitSupportTicketWithAttachments } from "./new-ticket";

const DETAILS = "\n\n---\nError details\nError: Boom\nView: /home";
const INCIDENT = { errorMessage: "Boom", viewPath: "/home" };

it.each([
  ["  ", null, 100, ""],
  ["  ", INCIDENT, 100, `The app hit an unexpected error.${DETAILS}`],
  [" It broke badly ", INCIDENT, DETAILS.length + 8, `It broke${DETAILS}`],
  ["It broke", INCIDENT, 13, "It broke\n\n---"],
])("composes the opening message of “%s”", (text, incident, maxLength, body) => {
  expect(composeSupportTicketBody(text, incident, maxLength)).toBe(body);
});

it("uploads the log before other files, goes on after a failure, and stops when the account changes", async () => {
  const sent: string[] = [];
  const createTicket = vi.fn(async () => createdTicket);
  const fail = (name: string) => {
    sent.push(name);
    return Promise.reject(new Error("Refused"));
  };
  installBridge({
    app: { getVersionLabel: async () => "v".repeat(50) },
    support: {
      createTicket,
      uploadDiagnosticsLog: () => fail("log"),
      uploadAttachment(_ticket, _message, { name }) {
        clearClientDataCaches();
        return fail(name);
      },
    },
  });
  const files = ["a.txt", "b.txt"].map((name) => new File(["x"], name));
  const { attachmentWarnings } = await submitSupportTicketWithAttachments(
    { category: "bugs", subject: " Sync ", body: "It stopped today.", includeLog: true, incident: null, files },
    "/home/settings",
  );
  expect(sent).toEqual(["log", "a.txt"]);
  expect(attachmentWarnings).toEqual([
    "Ticket submitted, but the app log could not be attached.",
    "Could not attach a.txt.",
    "Could not attach b.txt.",
  ]);
  expect(createTicket.mock.lastCall).toMatchObject([
    { subject: "Sync", context: { deepLinkPath: "/home/settings", clientDiagnostics: { appVersion: "v".repeat(40) } } },
  ]);
});

it("makes one ticket when the answer to the first try was lost", async () => {
  const ticket = { category: "bugs", subject: "Sync", body: "It stopped today." } as const;
  const made = { ...createdTicket, ...ticket, createdAt: new Date().toISOString() };
  const opening: SupportTicketMessage = {
    id: "opening",
    body: ticket.body,
    authorKind: "user",
    createdAt: "",
    attachments: [],
  };
  const createTicket = vi.fn(() => Promise.reject({ code: "NETWORK_ERROR", message: "" }));
  installBridge({
    app: { getVersionLabel: async () => "v1" },
    support: {
      createTicket,
      listMyTickets: async () => ({ tickets: [made], page: 1, pageSize: 50, total: 1, totalPages: 1 }),
      getTicket: async () => ({ ticket: made, messages: [opening] }),
    },
  });
  const send = () =>
    submitSupportTicketWithAttachments({ ...ticket, includeLog: false, incident: null, files: [] }, "/home/settings");
  await expect(send()).rejects.toMatchObject({ code: "NETWORK_ERROR" });
  expect(await send()).toEqual({ ticketId: made.id, attachmentWarnings: [] });
  expect(createTicket).toHaveBeenCalledTimes(1);
});
