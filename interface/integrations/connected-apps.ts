import type { OAuthGrant } from "@shared/integrations/outside-apps";
import { createAccountCache } from "../data/client-caches";
import { windowEvent } from "../data/data-events";
import { refreshZapierViews } from "./zapier-view";

export const CONNECTED_APPS_CACHE_KEY = "me";
export const CONNECTED_APPS_CHANGED_EVENT = "tarnivex:connected-apps-changed";

export const connectedAppsCache = createAccountCache<{ grants: readonly OAuthGrant[] }>();

export const [dispatchConnectedAppsChanged, onConnectedAppsChanged] = windowEvent<never>(CONNECTED_APPS_CHANGED_EVENT);

/** The app finishes connecting in the browser, and the service doesn't tell when. */
const ZAPIER_FOLLOW_UP_DELAYS_MS = [4000, 10_000, 20_000];

export function refreshAfterGrantCreated(teamIds: readonly string[]): void {
  connectedAppsCache.invalidate(CONNECTED_APPS_CACHE_KEY);
  dispatchConnectedAppsChanged();
  refreshZapierViews(teamIds);
  for (const delayMs of ZAPIER_FOLLOW_UP_DELAYS_MS) {
    setTimeout(refreshZapierViews, delayMs, teamIds);
  }
}
