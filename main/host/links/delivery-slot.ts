import type { PushChannel, Pushes, ReadyChannel } from "@shared/ipc/pushes";
import { type BrowserWindow, ipcMain } from "electron";
import { push } from "../push";
import { leavesInterface } from "../window/interface-page";
import { focusMainWindow, getMainWindow } from "../window/main-window";

interface DeliverySlot<Channel extends PushChannel> {
  /** Brings the client forward and hands the value to the page, now or as soon as it listens. */
  deliver(value: Pushes[Channel]): void;
  /** To be called for each new main window. */
  attach(window: BrowserWindow): void;
}

/** Keeps the last value for a page that isn't listening yet: it may still load, or nobody may be signed in. */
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
      // Loading events tell of embedded frames too. Only another document in the main frame ends the listening.
      // A way out of the interface starts too, but is refused, and the page listens on.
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
