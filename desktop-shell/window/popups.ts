import type { HandlerDetails, WindowOpenHandlerResponse } from "electron";
import type { Page } from "./page";
import { OWN_WINDOW_NAME } from "./pages";

export type WindowOpenHandler = (details: HandlerDetails) => WindowOpenHandlerResponse;

/** Windows that the page asks for. None opens: it would stand outside the client's rules. */
export class Popups {
  handler: WindowOpenHandler = () => ({ action: "allow" });
  #refused = 0;

  follow(page: Page, getURL: () => string): void {
    page.on("Page.windowOpen", ({ url, windowName, windowFeatures }) => {
      if (windowName === OWN_WINDOW_NAME) {
        return;
      }
      this.#refused += 1;
      const { action } = this.handler({
        url,
        frameName: windowName,
        features: windowFeatures.join(),
        disposition: "foreground-tab",
        referrer: { url: getURL(), policy: "default" },
      });
      if (action !== "deny") {
        throw new Error(`The desktop shell can't open a window for ${url}`);
      }
    });
  }

  /** Whether a page that has just appeared is one that was refused. */
  take(): boolean {
    const refused = this.#refused > 0;
    this.#refused -= refused ? 1 : 0;
    return refused;
  }
}
