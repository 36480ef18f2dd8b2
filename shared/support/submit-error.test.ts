import { expect, it } from "vitest";
import {
  resolveReportSubmitErrorState,
  resolveSupportTicketMessageDeleteErrorState,
  resolveSupportTicketSubmitErrorState,
} from "./submit-error";

const details = { subject: ["Too short"] };
const none = { toastMessage: null, bannerMessage: null, fieldErrors: {} };

it.each([
  [
    { code: "SUPPORT_TICKET_DUPLICATE", details },
    { ...none, toastMessage: "You already opened a ticket with this subject recently." },
  ],
  [
    { code: "VALIDATION_ERROR", details },
    { ...none, fieldErrors: { subject: "Too short" } },
  ],
  [
    { code: "FOO", message: " Custom " },
    { ...none, bannerMessage: "Custom" },
  ],
  [{}, { ...none, bannerMessage: "Something went wrong. Please try again." }],
])("says why a support ticket was refused with %j", (error, state) =>
  expect(resolveSupportTicketSubmitErrorState(error)).toEqual(state),
);

it("tells the user that they have already reported somebody", () =>
  expect(resolveReportSubmitErrorState({ code: "REPORT_DUPLICATE", details })).toEqual({
    ...none,
    toastMessage: "You already reported this for the same reason recently.",
  }));

it.each([
  ["SUPPORT_TICKET_NOT_FOUND", "navigate_back", "This support ticket is no longer available."],
  ["SUPPORT_TICKET_MESSAGE_NOT_FOUND", "refresh", null],
  ["SUPPORT_TICKET_CLOSED", "toast", "This support ticket is closed."],
  [undefined, "toast", "Something went wrong. Please try again."],
])("reacts to a support reply that couldn't be removed (%s): %s", (code, action, toastMessage) =>
  expect(resolveSupportTicketMessageDeleteErrorState({ code })).toEqual({ action, toastMessage }),
);
