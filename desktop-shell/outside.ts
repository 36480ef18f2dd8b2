import { app } from "./app";
import { usesLocalService } from "./settings";
import { BrowserWindow } from "./window/browser-window";

const serviceAddress = process.env.TARNIVEX_API_BASE_URL ?? "";

/** Nobody has an account at a real provider for the local service's sake, so the service agrees in the user's place. */
async function agreeAtProvider(address: string): Promise<string | null> {
  const response = await fetch(new URL("/control/consent", serviceAddress), {
    method: "POST",
    body: JSON.stringify({ address }),
  });
  const { link }: { link?: string } = await response.json();
  return link ?? null;
}

/** No other browser could lead back to this client: its scheme is registered nowhere. */
function showServicePage(address: string): void {
  const window = new BrowserWindow({ width: 480, height: 560, webPreferences: { partition: "outside" } });
  window.webContents.on("will-navigate", (_event, url: string) => {
    if (url.startsWith("tarnivex:")) {
      app.receiveLink(url);
      window.destroy();
    }
  });
  window.loadURL(address).catch((failure: Error) => console.error(failure.message));
}

/** Plays the system's browser for what belongs to the local service. Answers whether the address does. */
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
