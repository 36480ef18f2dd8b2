import { app } from "./app";
import { SYSTEM_BROWSER } from "./authenticator";
import { usesLocalService } from "./settings";
import { BrowserWindow } from "./window/browser-window";

const serviceAddress = process.env.TARNIVEX_API_BASE_URL ?? "";

/** The local service has no real providers, so it approves the request for the user. */
async function agreeAtProvider(address: string): Promise<string | null> {
  const response = await fetch(new URL("/control/consent", serviceAddress), {
    method: "POST",
    body: JSON.stringify({ address }),
  });
  const { link }: { link?: string } = await response.json();
  return link ?? null;
}

/**
 * Opens the address in this browser. No other browser could return to this client, because its scheme isn't registered.
 */
function showServicePage(address: string): void {
  const window = new BrowserWindow({ width: 480, height: 560, webPreferences: { partition: SYSTEM_BROWSER } });
  window.webContents.on("will-navigate", (_event, url: string) => {
    if (url.startsWith("tarnivex:")) {
      app.receiveLink(url);
      window.destroy();
    }
  });
  window.loadURL(address).catch((failure: Error) => console.error(failure.message));
}

/** Handles links to the local service as the system's browser would. Returns false for other addresses. */
export async function openForLocalService(address: string): Promise<boolean> {
  if (!usesLocalService()) {
    return false;
  }
  if (new URL(address).origin === new URL(serviceAddress).origin) {
    showServicePage(address);
    return true;
  }
  const link = await agreeAtProvider(address).catch(() => null);
  if (link) {
    app.receiveLink(link);
  }
  return link !== null;
}
