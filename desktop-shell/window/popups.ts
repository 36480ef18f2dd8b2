import type {
  BrowserWindowConstructorOptions,
  HandlerDetails,
  WebPreferences,
  WindowOpenHandlerResponse,
} from "electron";
import type { Page } from "./page";
import { OWN_WINDOW_NAME } from "./pages";

export type WindowOpenHandler = (details: HandlerDetails) => WindowOpenHandlerResponse;

/** Opens a window for a page that has already appeared in the browser. */
export type OpenPopup = (page: Page, options: BrowserWindowConstructorOptions, details: HandlerDetails) => void;

const isSandboxed = ({ sandbox = true }: WebPreferences = {}): boolean => sandbox;

/** Asks the main process about windows that the page wants to open. */
export class Popups {
  handler: WindowOpenHandler = () => ({ action: "allow" });
  /** What to do with the pages of these windows, which appear a moment later. Null closes them. */
  readonly #requested: (((page: Page) => void) | null)[] = [];

  constructor(
    private readonly preferences: WebPreferences,
    private readonly open: OpenPopup,
    private readonly getURL: () => string,
  ) {}

  follow(opener: Page): void {
    opener.on("Page.windowOpen", ({ url, windowName, windowFeatures }) => {
      if (windowName !== OWN_WINDOW_NAME) {
        this.#requested.push(this.ask(url, windowName, windowFeatures.join()));
      }
    });
  }

  /** Returns what to do with the page of a new window, or null if there can't be one. */
  ask(url: string, frameName: string, features: string): ((page: Page) => void) | null {
    const details: HandlerDetails = {
      url,
      frameName,
      features,
      disposition: features ? "new-window" : "foreground-tab",
      referrer: { url: this.getURL(), policy: "default" },
    };
    const { action, overrideBrowserWindowOptions: options = {} } = this.handler(details);
    // If only one of them has a sandbox, they get separate processes, and the page can't use its new window.
    const isUsable = isSandboxed(options.webPreferences) === isSandboxed(this.preferences);
    return action === "allow" && isUsable ? (page) => this.open(page, options, details) : null;
  }

  /** Returns what to do with a page that has just appeared, or undefined if this page hasn't requested it. */
  take = () => this.#requested.shift();
}
