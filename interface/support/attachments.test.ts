import { expect, it } from "vitest";
import { formatSupportAttachmentKindLabel, mergeSupportAttachmentFiles } from "./attachments";

const files = (names: string) => [...names].map((name) => new File(["x"], name === "!" ? "run.exe" : `${name}.txt`));

it.each([
  ["", "ab", 2, null],
  ["", "a!", 1, "That file type is not supported for support attachments."],
  ["abc", "def", 5, "This message already has the maximum number of attachments."],
  ["abcde", "!", undefined, "This message already has the maximum number of attachments."],
])("adds to %j the files %j", (current, added, length, error) => {
  const merged = mergeSupportAttachmentFiles(files(current), files(added));
  expect([merged.files?.length, merged.error]).toEqual([length, error]);
});

it.each([
  ["photo.JPEG", "", "JPG"],
  ["notes", "text/plain", "PLAIN"],
  ["archive.tar.gz", "application/x-gzip", "GZIP"],
  [".log", "application/octet-stream", null],
])("labels %s", (name, type, label) => expect(formatSupportAttachmentKindLabel(name, type)).toBe(label));
