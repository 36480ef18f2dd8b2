// @vitest-environment jsdom
import { expect, it, vi } from "vitest";
import { installBridge } from "../testing/bridge";
import { aProject } from "../testing/projects";

it("copies a link that opens the client, not a browser", async () => {
  vi.stubGlobal("COMPILED_API_BASE_URL", "https://api.example.test/v1");
  const { buildProjectMenuItems } = await import("./actions");
  const writeClipboardText = vi.fn(async () => {});
  installBridge({ app: { writeClipboardText } });
  const toast = { success: () => "", error: () => "", info: () => "" };
  const host = { toast, setStatus() {}, askToDelete() {} };
  const copyLink = buildProjectMenuItems(aProject("Docks"), "viewer", host).find((item) => "onSelect" in item);
  copyLink?.onSelect();
  expect(writeClipboardText).toHaveBeenCalledWith("tarnivex://app/home/projects/Docks");
});
