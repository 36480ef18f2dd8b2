import type { OAuthGrant } from "@shared/integrations/outside-apps";
import { createPersonalResource } from "./kit/resource";
import { refreshZapierViews } from "./zapier-view";

export const connectedApps = createPersonalResource<readonly OAuthGrant[]>({
  initial: [],
  read: async () => (await window.oauthProvider.listGrants()).grants,
});

/** The app is connected in the browser, and there is no event for that. So reload after these times. */
const ZAPIER_FOLLOW_UP_DELAYS_MS = [4000, 10_000, 20_000];

export function refreshAfterGrantCreated(teamIds: readonly string[]): void {
  connectedApps.outdate();
  refreshZapierViews(teamIds);
  for (const delayMs of ZAPIER_FOLLOW_UP_DELAYS_MS) {
    setTimeout(refreshZapierViews, delayMs, teamIds);
  }
}
