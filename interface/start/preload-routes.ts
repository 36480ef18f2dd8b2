import { scheduleAfterStart } from "../app/after-start";
import type { LazyPage } from "../base/lazy-page";
import { EARLY_PAGES, findLaunchPage } from "../shell/routes/pages";

let routeTree: Promise<void> | null = null;

/** Loads the signed-in window first, and then the pages that users open most. Runs once. */
export function preloadAuthenticatedRoutes(signedInWindow: LazyPage): Promise<void> {
  routeTree ??= signedInWindow.preload().then((arrived) => {
    if (arrived) {
      scheduleAfterStart(preloadCriticalRouteChunks);
    }
  });
  return routeTree;
}

function preloadCriticalRouteChunks(): void {
  for (const page of EARLY_PAGES) {
    void page.preload();
  }
}

export async function preloadLaunchPage(userId?: string): Promise<void> {
  await findLaunchPage(userId)?.preload();
}
