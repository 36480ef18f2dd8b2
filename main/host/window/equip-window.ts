import type { BrowserWindow } from "electron";
import { attachDiagnosticsToWindow } from "../diagnostics";
import { attachAppLinkWindow } from "../links/app-link";
import { attachOAuthConsentLinkWindow, attachSlackLinkWindow } from "../links/secret-links";
import { askPageBeforeClosing } from "./close-guard";
import { attachWindowMaximizeEvents } from "./window-requests";

/** Connects a main window to the services, which load after the window has begun to open. */
export function equipWindow(window: BrowserWindow): void {
  askPageBeforeClosing(window);
  attachAppLinkWindow(window);
  attachOAuthConsentLinkWindow(window);
  attachSlackLinkWindow(window);
  attachWindowMaximizeEvents(window);
  attachDiagnosticsToWindow(window);
}
