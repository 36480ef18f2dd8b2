import { expect, it } from "vitest";
import { toAttachmentPreview } from "../data/local-previews";
import { createComposerPendingAttachment } from "./pending";

it.each([
  ["image/png", "blob:"],
  ["image/svg+xml", ""],
])("draws a chosen file of the type %s only if it can't stop the window", (type, address) => {
  const file = new File(["a"], "plan", { type });
  const drawn = [createComposerPendingAttachment(file).previewUrl ?? "", toAttachmentPreview(file).url];
  expect(drawn.map((url) => url.slice(0, "blob:".length))).toEqual([address, address]);
});
