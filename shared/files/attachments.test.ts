import { expect, it } from "vitest";
import { extensionFromFilename, resolveFileMimeType, resolveTrustedAttachmentUrl } from "./attachments";

it.each([
  ["photo.JPG", "application/octet-stream", "image/jpeg"],
  ["clip.mov", "video/mp4", "video/quicktime"],
  ["movie.wmv", "application/octet-stream", "video/x-ms-wmv"],
  ["movie.wmv", "image/png", "video/x-ms-wmv"],
  ["movie.wmv", "video/mp4", "video/mp4"],
  ["notes.log ", undefined, "text/plain"],
  ["model.blend", " Application/X-Blender ", "application/x-blender"],
  ["model.blend", undefined, "application/octet-stream"],
  ["constructor", "", "application/octet-stream"],
])("uploads the file %s, declared as %s, with the type %s", (name, declared, expected) => {
  expect(resolveFileMimeType(name, declared)).toBe(expected);
});

it.each([
  [" A.TAR.GZ ", "gz"],
  [".png", null],
  ["name.", null],
  ["name", null],
])("finds the extension of %j: %j", (name, expected) => {
  expect(extensionFromFilename(name)).toBe(expected);
});

const API = "https://api.example.org/api/v1";

it.each([
  [" https://API.example.org:443/files/1 ", "https://API.example.org:443/files/1"],
  ["/files/1", "https://api.example.org/files/1"],
  ["files/1", `${API}/files/1`],
  ["HTTPS://elsewhere.example/1", `${API}/HTTPS://elsewhere.example/1`],
  ["ftp://elsewhere.example/1", `${API}/ftp://elsewhere.example/1`],
])("fetches the attachment %j from %s", (url, expected) => {
  expect(resolveTrustedAttachmentUrl(url, API)).toBe(expected);
});

const FOREIGN = "Attachment URL is not from the configured API origin.";

it.each([
  ["https://api.example.org:8443/files/1", FOREIGN],
  ["http://api.example.org/files/1", FOREIGN],
  ["https://api.example.org@elsewhere.example/1", FOREIGN],
  ["https://", FOREIGN],
  ["  ", "Attachment URL is empty."],
])("never fetches an attachment from another server: %j", (url, message) => {
  expect(() => resolveTrustedAttachmentUrl(url, API)).toThrow(message);
});
