import { createDriveLinkRequestSchema } from "@shared/productivity/task-links";
import { expect, it } from "vitest";
import { buildDriveLinkRequest } from "./drive-link-request";

it("links a file with a very long name and no type", () => {
  const file = { externalId: "a", name: "x".repeat(300), mimeType: "", webViewLink: "https://example.com/a" };
  const request = buildDriveLinkRequest("google_drive", file, crypto.randomUUID());
  const { name, mimeType } = createDriveLinkRequestSchema.parse(request);
  expect([name.length, mimeType]).toEqual([255, "application/octet-stream"]);
});
