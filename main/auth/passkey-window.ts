import { join } from "node:path";
import { mapWebAuthnClientErrorMessage, WEBAUTHN_CANCELLED_MESSAGE } from "@shared/account/webauthn-messages";
import { withTimeout } from "@shared/common/with-timeout";
import { WEBAUTHN_BRIDGE_RESULT_CHANNEL } from "@shared/ipc/passkey-result";
import { BrowserWindow, type IpcMainEvent, ipcMain, session } from "electron";
import { getMainWindow } from "../base/main-window";
import type { PendingSlot } from "../base/pending-slot";
import {
  isAllowedWebAuthnBridgeOpenUrl,
  parseWebAuthnCallbackUrl,
  type WebAuthnBridgeResult,
  webAuthnBridgeResultSchema,
} from "./passkey-links";
import {
  ABORT_WEBAUTHN_SCRIPT,
  buildWebAuthnAuthenticateInjectScript,
  WEBAUTHN_BRIDGE_WINDOW_CSS,
} from "./passkey-page";

const WEBAUTHN_WINDOW_TIMEOUT_MS = 120_000;
/** How long the page may take to cancel its passkey request before its window is closed. */
const ABORT_MS = 500;

/** The passkey page gets a session of its own, since the interface's content policy would break it. */
const PARTITION = "passkey";

/** Electron grants every permission that isn't refused. A passkey needs none. */
function refuseAllPermissions(): void {
  const ownSession = session.fromPartition(PARTITION);
  ownSession.setPermissionRequestHandler((_page, _permission, answer) => answer(false));
  ownSession.setPermissionCheckHandler(() => false);
}

function openPasskeyWindow(): BrowserWindow {
  refuseAllPermissions();
  const parent = getMainWindow();
  const window = new BrowserWindow({
    // On macOS, a modal window has no close button, so the user couldn't cancel.
    ...(parent && { parent, modal: process.platform !== "darwin" }),
    width: 440,
    height: 440,
    useContentSize: true,
    resizable: false,
    minimizable: false,
    maximizable: false,
    autoHideMenuBar: true,
    title: "Tarnivex Passkey",
    backgroundColor: "#15191b",
    webPreferences: {
      preload: join(__dirname, "../passkey-bridge/preload.cjs"),
      contextIsolation: true,
      nodeIntegration: false,
      sandbox: true,
      partition: PARTITION,
    },
  });
  window.webContents.setWindowOpenHandler(() => ({ action: "deny" }));
  return window;
}

/** Cancels the page's passkey request first, because otherwise the system's dialog would stay open. */
async function closePasskeyWindow(window: BrowserWindow): Promise<void> {
  if (!window.isDestroyed()) {
    const withdrawn = window.webContents.executeJavaScript(ABORT_WEBAUTHN_SCRIPT).catch(() => {});
    await withTimeout(withdrawn, ABORT_MS, null);
  }
  if (!window.isDestroyed()) {
    window.destroy();
  }
}

/** Shows the service's passkey page and waits for its result. */
export async function runInPasskeyWindow(
  ceremony: PendingSlot<WebAuthnBridgeResult>,
  address: string,
  webauthnOptions: Record<string, unknown> | undefined,
): Promise<WebAuthnBridgeResult> {
  const { answer, finish, cancel } = ceremony.wait(WEBAUTHN_WINDOW_TIMEOUT_MS);
  const window = openPasskeyWindow();
  const { webContents } = window;

  const receive = (message: unknown) => {
    const result = webAuthnBridgeResultSchema.safeParse(message);
    if (result.success) {
      finish(result.data);
    }
  };
  const receiveFromPage = ({ sender }: IpcMainEvent, message: unknown) => {
    if (sender === webContents) {
      receive(message);
    }
  };
  const finishAtCallback = (url: string) => {
    const result = parseWebAuthnCallbackUrl(url);
    if (result) {
      finish(result);
    }
  };
  const keepToOrigin = (event: { url: string; preventDefault(): void }) => {
    if (!isAllowedWebAuthnBridgeOpenUrl(event.url, address)) {
      event.preventDefault();
      finishAtCallback(event.url);
    }
  };

  ipcMain.on(WEBAUTHN_BRIDGE_RESULT_CHANNEL, receiveFromPage);
  webContents.on("will-navigate", keepToOrigin);
  webContents.on("will-redirect", keepToOrigin);
  webContents.on("did-fail-load", (_event, _code, _description, url, isMainFrame) => {
    if (isMainFrame) {
      finishAtCallback(url);
    }
  });
  webContents.on("dom-ready", () => {
    // The page also works without our style sheet.
    webContents.insertCSS(WEBAUTHN_BRIDGE_WINDOW_CSS).catch(() => {});
  });
  window.on("close", (event) => {
    event.preventDefault();
    cancel(new Error(WEBAUTHN_CANCELLED_MESSAGE));
  });
  window.on("closed", () => cancel(new Error(WEBAUTHN_CANCELLED_MESSAGE)));
  const show = async () => {
    await window.loadURL(address);
    if (webauthnOptions) {
      receive(await webContents.executeJavaScript(buildWebAuthnAuthenticateInjectScript(webauthnOptions), true));
    }
  };
  show().catch((failure: Error) => cancel(new Error(mapWebAuthnClientErrorMessage(failure.message))));

  return answer.finally(() => {
    ipcMain.removeListener(WEBAUTHN_BRIDGE_RESULT_CHANNEL, receiveFromPage);
    void closePasskeyWindow(window);
  });
}
