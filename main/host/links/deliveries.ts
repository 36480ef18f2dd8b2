import type { BrowserWindow } from "electron";
import { createDeliverySlot } from "./delivery-slot";

// The page may say that it listens before the services have loaded. So the window is connected to these when it is
// created, and nothing here may import a schema or a service.

export const appRoutes = createDeliverySlot("notifications:navigate", {
  ready: "notifications:navigate-ready",
  unready: "notifications:navigate-unready",
});
export const consentRequests = createDeliverySlot("oauthProvider:consent-request", {
  ready: "oauthProvider:consent-ready",
  unready: "oauthProvider:consent-unready",
});
export const slackAccountTokens = createDeliverySlot("slack:account-link-token", {
  ready: "slack:account-link-ready",
  unready: "slack:account-link-unready",
});
export const impersonationErrors = createDeliverySlot("auth:impersonationError", {
  ready: "auth:impersonation-error-ready",
  unready: "auth:impersonation-error-unready",
});

export function attachDeliveries(window: BrowserWindow): void {
  for (const { attach } of [appRoutes, consentRequests, slackAccountTokens, impersonationErrors]) {
    attach(window);
  }
}
