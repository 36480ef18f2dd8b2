import { app, type BrowserWindow } from "electron";
import { push } from "../push";
import { getUpdaterStatus } from "../updates/status";
import { getClientUpdatePolicyState } from "../updates/update-policy";

/** A page that hangs or has crashed must not keep its window open. */
const ANSWER_LIMIT_MS = 3000;

let question: { close: () => void; limit: NodeJS.Timeout } | null = null;

/** An update has asked already, or may not ask; and under the cover of a required one nobody could answer. */
const isUpdating = () => getUpdaterStatus().state === "installing" || getClientUpdatePolicyState().level === "required";

/** The page has the last word on closing: it may hold work that isn't saved. */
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
    // Only on macOS does a user quit. Elsewhere that is the system, which doesn't wait for an answer.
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

/** A page that has said no may still say yes, when its user has. */
export function answerClose(mayClose: boolean): void {
  clearTimeout(question?.limit);
  if (mayClose) {
    question?.close();
  }
}
