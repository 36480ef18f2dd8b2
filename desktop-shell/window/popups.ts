import type { HandlerDetails, WindowOpenHandlerResponse } from "electron";
import type { Page } from "./page";
import { OWN_WINDOW_NAME } from "./pages";

export type WindowOpenHandler = (details: HandlerDetails) => WindowOpenHandlerResponse;

/**
 * Reports windows that the page wants to open. They are always blocked, because the client's rules wouldn't apply in
 * them.
 */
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

  /** Whether a page that has just appeared is a blocked window. */
  take(): boolean {
    const refused = this.#refused > 0;
    this.#refused -= refused ? 1 : 0;
    return refused;
  }
}
