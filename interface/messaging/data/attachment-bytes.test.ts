// @vitest-environment jsdom
import { afterEach, expect, it, vi } from "vitest";
import { clearClientDataCaches } from "../../data/client-caches";
import { installBridge } from "../../testing/bridge";
import { fetchAttachmentPreviewBytes } from "./attachment-bytes";

afterEach(clearClientDataCaches);

it("keeps downloaded images of a channel until there are too many, and none for another account", async () => {
  const fetchBytes = vi.fn(async (url: string) => new Uint8Array(url.startsWith("large") ? 20 * 1024 ** 2 : 10));
  installBridge({ teams: { fetchChannelMessageAttachmentBytes: fetchBytes } });
  const show = async (...urls: string[]) => {
    fetchBytes.mockClear();
    for (const url of urls) {
      await fetchAttachmentPreviewBytes(url);
    }
    return fetchBytes.mock.calls.flat();
  };
  expect(await show("large 1", "small", "large 1", "small")).toEqual(["large 1", "small"]);
  expect(await show("large 2", "small", "large 1")).toEqual(["large 2", "large 1"]);
  clearClientDataCaches();
  expect(await show("small")).toEqual(["small"]);
});
