import { registerClearableCache } from "../../data/client-caches";
import { watchAccount } from "../../data/write-queue";

const HELD_BYTES_MAX = 32 * 1024 ** 2;

const held = new Map<string, Uint8Array>();
registerClearableCache(() => held.clear());

/** Keeps recent files in memory, so that an image shows at once when its row scrolls back into view. */
export async function fetchAttachmentPreviewBytes(url: string): Promise<Uint8Array> {
  const isSameAccount = watchAccount();
  const bytes = held.get(url) ?? (await window.teams.fetchChannelMessageAttachmentBytes(url));
  if (isSameAccount()) {
    held.delete(url);
    held.set(url, bytes);
    let size = [...held.values()].reduce((sum, { length }) => sum + length, 0);
    for (const [oldest, { length }] of held) {
      if (size > HELD_BYTES_MAX) {
        held.delete(oldest);
        size -= length;
      }
    }
  }
  return bytes;
}
