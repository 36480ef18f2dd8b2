import { isBootSplashVisible } from "../app/boot-splash";
import { scheduleIdle } from "../base/idle";
import type { LazyPage } from "../base/lazy-page";
import { CRITICAL_PAGES } from "../shell/routes/critical-pages";
import { findLaunchPage } from "../shell/routes/pages";

const SPLASH_CHECK_MS = 100;

let routeTree: Promise<void> | null = null;

/** Loads the signed-in window first, and then the pages that users open most. Runs once. */
export function preloadAuthenticatedRoutes(signedInWindow: LazyPage): Promise<void> {
  routeTree ??= signedInWindow.preload().then((arrived) => {
    if (arrived) {
      scheduleIdle(preloadCriticalRouteChunks);
    }
  });
  return routeTree;
}

/** Waits for the first page: its start has idle moments, in which a hundred files would delay it. */
function preloadCriticalRouteChunks(): void {
  if (isBootSplashVisible()) {
    setTimeout(scheduleIdle, SPLASH_CHECK_MS, preloadCriticalRouteChunks);
    return;
  }
  for (const page of CRITICAL_PAGES) {
    void page.preload();
  }
}

export async function preloadLaunchPage(): Promise<void> {
  await findLaunchPage()?.preload();
}
