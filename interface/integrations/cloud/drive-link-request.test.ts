import { createDriveLinkRequestSchema } from "@shared/productivity/task-links";
import { expect, it } from "vitest";
import { buildDriveLinkRequest } from "./drive-link-request";

it("links a file with a very long name", () => {
  const file = { externalId: "a", name: "x".repeat(300), mimeType: "text/plain", webViewLink: "https://example.com/a" };
  const request = buildDriveLinkRequest("google_drive", file, crypto.randomUUID());
  expect(createDriveLinkRequestSchema.parse(request).name).toHaveLength(255);
});
