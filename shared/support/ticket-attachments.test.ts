import { expect, it } from "vitest";
import { validateSupportTicketAttachmentFile } from "./ticket-attachments";

const MEGABYTE = 1024 * 1024;

it.each([
  ["guide.pdf", "application/pdf", MEGABYTE, null],
  ["app.log", "", MEGABYTE, null],
  ["guide.pdf", "application/pdf", 6 * MEGABYTE, "That file is too large to attach (max 5 MB)."],
  ["setup.exe", "application/x-msdownload", 6 * MEGABYTE, "That file type is not supported for support attachments."],
])("tells whether a file can be attached to a support ticket: %s (%s, %i bytes): %s", (name, type, size, refusal) =>
  expect(validateSupportTicketAttachmentFile({ name, type, size })).toBe(refusal),
);
