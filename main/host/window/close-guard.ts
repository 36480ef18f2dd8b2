import { app, type BrowserWindow } from "electron";
import { push } from "../../base/push";
import { getUpdaterStatus } from "../updates/status";
import { getClientUpdatePolicyState } from "../updates/update-policy";

/** After this time the window closes anyway: its page hangs or has crashed. */
const ANSWER_LIMIT_MS = 3000;

let question: { close: () => void; limit: NodeJS.Timeout } | null = null;

/** During an update the user has already been asked, or can't answer because the update screen covers the page. */
const isUpdating = () => getUpdaterStatus().state === "installing" || getClientUpdatePolicyState().level === "required";

/** Asks the page before closing its window, since it may hold unsaved work. */
export function askPageBeforeClosing(window: BrowserWindow): void {
  let isQuitting = false;
  let isAgreed = false;
  const noteQuit = () => {
    isQuitting = true;
  };
  app.on("before-quit", noteQuit);
  window.once("closed", () => app.removeListener("before-quit", noteQuit));

  window.on("close", (event) => {
    const wasQuitting = isQuitting;
    isQuitting = false;
    // On macOS the user can quit the whole client, and is asked. Elsewhere only the system does that, and doesn't wait
    // for an answer.
    if (isAgreed || isUpdating() || (wasQuitting && process.platform !== "darwin")) {
      return;
    }
    event.preventDefault();
    const close = () => {
      isAgreed = true;
      if (wasQuitting) {
        app.quit();
      } else if (!window.isDestroyed()) {
        window.close();
      }
    };
    clearTimeout(question?.limit);
    question = { close, limit: setTimeout(close, ANSWER_LIMIT_MS) };
    push(window, "window:closeRequested", undefined);
  });
}

/** The page may first refuse and later agree, once the user has decided. */
export function answerClose(mayClose: boolean): void {
  clearTimeout(question?.limit);
  if (mayClose) {
    question?.close();
  }
}
