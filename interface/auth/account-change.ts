import { clearClientDataCaches } from "../data/client-caches";
import { emitNotificationsInvalidate } from "../data/notification-cache";
import { notifyAccountSessionReset, notifySessionReauthenticated } from "../data/session-buses";
import { resetWorkspaceBootstrap } from "../data/workspace-bootstrap";

export function runAuthAccountLogoutSideEffects(): void {
  clearClientDataCaches();
  resetWorkspaceBootstrap();
}

/** The caches first: whoever hears of the change reads them. */
export function runAuthAccountSessionChange(warmAuthenticatedShell: () => void): void {
  runAuthAccountLogoutSideEffects();
  emitNotificationsInvalidate();
  notifyAccountSessionReset();
  warmAuthenticatedShell();
}

/** The same user is back, so what is cached stays. */
export function runAuthSessionRestoredSideEffects(): void {
  emitNotificationsInvalidate();
  notifySessionReauthenticated();
}
