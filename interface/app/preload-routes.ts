import type { LazyPage } from "../base/lazy-page";

const IDLE_AT_LATEST_MS = 2500;

export function scheduleIdle(task: () => void): void {
  if (typeof window.requestIdleCallback === "function") {
    window.requestIdleCallback(task, { timeout: IDLE_AT_LATEST_MS });
  } else {
    setTimeout(task);
  }
}

let isStarted = false;

/** Once per page load: the signed-in window first, so that nothing delays it, then the pages that most users open. */
export async function preloadAuthenticatedRoutes(signedInWindow: LazyPage): Promise<void> {
  if (isStarted) {
    return;
  }
  isStarted = true;
  if (await signedInWindow.preload()) {
    scheduleIdle(() => void preloadCriticalRouteChunks().catch(() => {}));
  }
}

async function preloadCriticalRouteChunks() {
  const { CRITICAL_PAGES } = await import("../shell/routes/critical-pages");
  await Promise.all(CRITICAL_PAGES.map((page) => page.preload()));
}
