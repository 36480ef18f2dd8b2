import type { PushChannel, Pushes } from "@shared/ipc/pushes";
import type { BrowserWindow } from "electron";

/** Does nothing without a window. A new window asks for the current state itself. */
export function push<Channel extends PushChannel>(
  window: BrowserWindow | null,
  channel: Channel,
  payload: Pushes[Channel],
): void {
  if (window && !window.isDestroyed()) {
    window.webContents.send(channel, payload);
  }
}
