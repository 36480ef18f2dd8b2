import type { PushChannel, Pushes } from "@shared/ipc/pushes";
import type { BrowserWindow } from "electron";

/** Without a window the push is dropped: whoever opens one asks for the state itself. */
export function push<Channel extends PushChannel>(
  window: BrowserWindow | null,
  channel: Channel,
  payload: Pushes[Channel],
): void {
  if (window && !window.isDestroyed()) {
    window.webContents.send(channel, payload);
  }
}
