import { isAllowedOAuthAuthorizationUrl } from "@shared/links/oauth-urls";
import { shell } from "electron";
import { getMainWindow } from "../host/window/main-window";
import { CancelledError, type PendingSlot } from "./pending-slot";

/** A shorter visit to the window is a look, not a return. */
export const OAUTH_EXTERNAL_FOCUS_ABANDON_MS = 800;

/**
 * Tells when the user has left the main window for the browser and come back to stay.
 * Call what it returns as soon as the browser's part is over, however it ended.
 */
function watchReturnToWindow(onAbandon: () => void): () => void {
  const window = getMainWindow();
  let hasLeft = false;
  let timer: NodeJS.Timeout | undefined;
  const handleBlur = () => {
    hasLeft = true;
    clearTimeout(timer);
  };
  const handleFocus = () => {
    clearTimeout(timer);
    if (hasLeft) {
      timer = setTimeout(onAbandon, OAUTH_EXTERNAL_FOCUS_ABANDON_MS);
    }
  };
  window?.on("blur", handleBlur).on("focus", handleFocus);
  return () => {
    clearTimeout(timer);
    window?.off("blur", handleBlur).off("focus", handleFocus);
  };
}

interface BrowserHandOff {
  address: string;
  /** What the answering link has to bring back. */
  state?: string;
  timeoutMs: number;
  isAllowedUrl?: (address: string) => boolean;
  rejectedUrlMessage?: string;
  /** Ends the flow with this message when the user comes back without an answer. Without it, coming back ends nothing. */
  abandonedMessage?: string;
}

/** Opens a page in the system's browser and answers with what a link brings back from there. */
export async function openOAuthExternalBrowser<Result>(
  slot: PendingSlot<Result>,
  {
    address,
    state,
    timeoutMs,
    isAllowedUrl = isAllowedOAuthAuthorizationUrl,
    rejectedUrlMessage = "OAuth authorization URL is not from a trusted identity provider.",
    abandonedMessage,
  }: BrowserHandOff,
): Promise<Result> {
  if (!isAllowedUrl(address)) {
    throw new Error(rejectedUrlMessage);
  }
  // Before the browser opens: somebody who is signed in there may be sent back at once.
  const { answer, cancel } = slot.wait(timeoutMs, state);
  const stopWatching =
    abandonedMessage === undefined
      ? undefined
      : watchReturnToWindow(() => cancel(new CancelledError(abandonedMessage)));
  shell.openExternal(address).catch(cancel);
  return answer.finally(stopWatching);
}
