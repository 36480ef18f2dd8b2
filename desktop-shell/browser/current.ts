import { type Browser, type BrowserOptions, startBrowser } from "./browser";
import { prepareProfile } from "./profile";

/** A browser that hasn't ended by then never will. */
const CLOSING_MS = 5_000;

/** What the main process adds to the browser's command line before there is a window. */
export const switches: string[] = [];

let current: Browser | null = null;

/** The browser runs as long as there are windows; its profile serves one at a time. */
export async function openBrowser(options: Omit<BrowserOptions, "switches">): Promise<Browser> {
  await current?.ended;
  await prepareProfile(options.profile);
  const browser = startBrowser({ ...options, switches });
  current = browser;
  void browser.ended.then(() => {
    current = current === browser ? null : current;
  });
  return browser;
}

/** Called when the pages are gone: closed with the browser, they would lose their last word. */
export async function closeBrowser(): Promise<void> {
  if (current) {
    const { devtools, ended, kill } = current;
    devtools.send("Browser.close").catch(() => {});
    const timer = setTimeout(kill, CLOSING_MS);
    await ended;
    clearTimeout(timer);
  }
}
