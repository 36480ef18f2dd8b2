import type { PushChannel, Pushes, ReadyChannel } from "@shared/ipc/pushes";
import { type BrowserWindow, ipcMain } from "electron";
import { focusMainWindow, getMainWindow } from "../../base/main-window";
import { push } from "../../base/push";
import { leavesInterface } from "../window/interface-page";

export interface DeliverySlot<Channel extends PushChannel> {
  /** Brings the window to the front and sends the value to the page, as soon as the page listens. */
  deliver(value: Pushes[Channel]): void;
  /** Call it for each new main window. */
  attach(window: BrowserWindow): void;
}

/**
 * Sends a value to the page and keeps the latest one while the page isn't listening: it may still be loading, or nobody
 * is signed in.
 */
export function createDeliverySlot<Channel extends PushChannel>(
  channel: Channel,
  listens: { ready: ReadyChannel; unready: ReadyChannel },
): DeliverySlot<Channel> {
  let pending: Pushes[Channel] | null = null;
  let ready = false;
  let registered = false;

  const flush = () => {
    const window = getMainWindow();
    if (ready && window && pending !== null) {
      const value = pending;
      pending = null;
      push(window, channel, value);
    }
  };

  const follow = (message: ReadyChannel, next: boolean) =>
    ipcMain.on(message, ({ sender }) => {
      if (sender === getMainWindow()?.webContents) {
        ready = next;
        flush();
      }
    });

  return {
    deliver(value) {
      pending = value;
      focusMainWindow();
      flush();
    },
    attach({ webContents }) {
      ready = false;
      // The page stops listening when its main frame loads another document. Navigation that would leave the interface
      // is refused, so it doesn't count.
      webContents.on("did-start-navigation", ({ url, isMainFrame, isSameDocument }) => {
        if (isMainFrame && !isSameDocument && !leavesInterface(webContents, url)) {
          ready = false;
        }
      });
      if (!registered) {
        registered = true;
        follow(listens.ready, true);
        follow(listens.unready, false);
      }
    },
  };
}
