import { expect, it } from "vitest";
import { resolveAttachmentUploadErrorMessage } from "./upload-errors";

const MB = 1024 * 1024;
const photo = { name: "photo.png", type: "image/png", size: 30 * MB };
const letter = { name: "letter.pdf", type: "application/pdf", size: 5 * MB };
const tooLarge = (maxBytes: unknown) => ({ code: "ATTACHMENT_TOO_LARGE", message: "No", details: { maxBytes } });
const TRY_SMALLER = "This file couldn't be uploaded. Try a smaller file, or try again later.";

it.each([
  [photo, tooLarge(MB), "That file is too large to upload. Maximum size is 25 MB."],
  [letter, tooLarge(2 * MB), "This file is over the 2 MB upload limit. Try a smaller file."],
  [letter, tooLarge(1536), "This file is over the 1.5 KB upload limit. Try a smaller file."],
  [letter, tooLarge(0), TRY_SMALLER],
  [letter, tooLarge("2"), TRY_SMALLER],
  [letter, { code: "ATTACHMENT_TYPE_NOT_ALLOWED", message: "mime" }, "That file type is not allowed."],
  [letter, undefined, "Attachment could not be saved"],
])("%j failing with %j reads %s", (file, failure, message) =>
  expect(resolveAttachmentUploadErrorMessage(file, failure)).toBe(message),
);
