import type { Bridge } from "@shared/ipc/bridge";
import { t } from "../base/i18n";

const START_COMMAND = "npm start";

/** False in a plain browser tab, and when the bridge failed to load. */
export const isDesktopBridgeReady = (): boolean => typeof window.auth?.login === "function";

const isDesktopShellUserAgent = /electron/i.test(globalThis.navigator?.userAgent ?? "");

export function assertAuthBridge(): Bridge["auth"] {
  if (!isDesktopBridgeReady()) {
    throw new Error(
      isDesktopShellUserAgent
        ? `Tarnivex could not connect to the desktop shell: its bridge is missing. Quit Tarnivex completely, run "${START_COMMAND}" again and use the application's own window.`
        : `Tarnivex runs in the desktop application. Close this browser tab and run "${START_COMMAND}".`,
    );
  }
  return window.auth;
}

export const desktopBridgeUnavailableMessage = (): string =>
  isDesktopShellUserAgent
    ? `The desktop shell did not finish loading: its bridge is missing. Quit Tarnivex completely, run "${START_COMMAND}" again and sign in from the application window, not from a browser tab.`
    : t(
        'This page was opened in a browser tab, but Tarnivex only runs in the desktop application. Close the tab, run "npm start" and use the window that opens.',
      );
