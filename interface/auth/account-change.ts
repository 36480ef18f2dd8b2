import { clearClientDataCaches } from "../data/client-caches";
import { emitNotificationsInvalidate } from "../data/data-events";
import { notifyAccountSessionReset, notifySessionReauthenticated } from "../data/session-buses";
import { resetWorkspaceBootstrap } from "../data/workspace-bootstrap";

export function runAuthAccountLogoutSideEffects(): void {
  clearClientDataCaches();
  resetWorkspaceBootstrap();
}

/** Clear the caches first, because listeners read them. */
export function runAuthAccountSessionChange(warmAuthenticatedShell: () => void): void {
  runAuthAccountLogoutSideEffects();
  emitNotificationsInvalidate();
  notifyAccountSessionReset();
  warmAuthenticatedShell();
}

/** The same user has signed in again, so the caches stay valid. */
export function runAuthSessionRestoredSideEffects(): void {
  emitNotificationsInvalidate();
  notifySessionReauthenticated();
}
