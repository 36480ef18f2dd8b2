import { join } from "node:path";
import { app, type BrowserWindow, shell, type WebContents } from "electron";
import { isAllowedExternalOpenUrl } from "../links/external-url";
import { hasUpdateInstallFlag } from "../updates/update-flags";
import { CALL_WINDOW, isCallWindow, keepCallWindow } from "./call-window";
import { INTERFACE_PAGE } from "./interface-files";

export const PRELOAD_FILE = join(__dirname, "../bridge/preload.cjs");

/** The address of a development server that serves the interface, if there is one. */
const devServerUrl = (): string | undefined => (app.isPackaged ? undefined : process.env.TARNIVEX_DEV_SERVER_URL);

export function getDevServerOrigin(): string | null {
  const address = devServerUrl();
  return address ? new URL(address).origin : null;
}

/** The first start after an update shows that on its splash. */
export function loadInterface(window: BrowserWindow): Promise<void> {
  const search = hasUpdateInstallFlag() ? "?boot=updating" : "";
  return window.loadURL((devServerUrl() ?? INTERFACE_PAGE) + search);
}

const withoutQuery = (address: string) => address.replace(/[?#].*$/s, "");

/** Whether an address is outside the interface. The window never opens such addresses. */
export const leavesInterface = (page: WebContents, address: string): boolean =>
  withoutQuery(address) !== withoutQuery(page.getURL());

function openOutside(address: string): void {
  if (isAllowedExternalOpenUrl(address)) {
    shell.openExternal(address).catch((failure) => console.warn("[window] Could not open an address.", failure));
  }
}

/** Every page in this window can use the bridge, and with it the session. So it must only show the interface. */
export function keepToInterface({ webContents }: BrowserWindow): void {
  webContents.setWindowOpenHandler((details) => {
    if (isCallWindow(details)) {
      return { action: "allow", overrideBrowserWindowOptions: CALL_WINDOW };
    }
    openOutside(details.url);
    return { action: "deny" };
  });
  webContents.on("did-create-window", (window) => keepCallWindow(window, webContents));
  webContents.on("will-navigate", (event) => {
    if (event.isMainFrame && leavesInterface(webContents, event.url)) {
      event.preventDefault();
      openOutside(event.url);
    }
  });
}
