import type { UserProfile } from "@shared/account/profile";
import { withTimeout } from "@shared/common/with-timeout";
import type { AuthSessionSnapshot } from "@shared/ipc/session";
import { BOOT_MAX_SPLASH_MS } from "../app/boot-splash";
import { isRateLimitBackoffActive, noteRateLimitedFromError } from "../base/rate-limit";

export const BOOT_SESSION_IPC_TIMEOUT_MS = 10_000;

interface BootResult {
  user: UserProfile | null;
  /** The session was available at once, so the splash can disappear early. */
  fastPath: boolean;
}

type SetUser = (user: UserProfile | null) => void;
type SetNotice = (shown: boolean) => void;

export const emptySession: AuthSessionSnapshot = {
  user: null,
  accessTokenReady: false,
  accounts: [],
  activeUserId: null,
};

const ask = <Value, Fallback>(request: Promise<Value>, fallback: Fallback) =>
  withTimeout(request, BOOT_SESSION_IPC_TIMEOUT_MS, fallback);

export async function resolveBootSessionOnce(
  setUser: SetUser,
  setSessionExpiredNotice: SetNotice,
): Promise<BootResult> {
  if (typeof window.auth?.getSession !== "function") {
    return { user: null, fastPath: false };
  }
  const { user, accessTokenReady, impersonation } = await ask(window.auth.getSession(), emptySession);
  if (user && (accessTokenReady || impersonation)) {
    setUser(user);
    setSessionExpiredNotice(false);
    return { user, fastPath: true };
  }
  return { user: await refreshAtBoot(user, setUser, setSessionExpiredNotice), fastPath: false };
}

/** A failed refresh doesn't sign the user out here. The main process decides that. */
async function refreshAtBoot(
  known: UserProfile | null,
  setUser: SetUser,
  setSessionExpiredNotice: SetNotice,
): Promise<UserProfile | null> {
  const keepKnown = () => {
    setUser(known);
    if (known) {
      setSessionExpiredNotice(false);
    }
    return known;
  };
  if ((!known && !(await ask(window.auth.hasRefreshToken(), false))) || isRateLimitBackoffActive()) {
    return keepKnown();
  }
  try {
    const refreshed = await ask(window.auth.refresh(), { ...emptySession, user: known });
    setUser(refreshed.user ?? known);
    if (refreshed.user) {
      setSessionExpiredNotice(false);
    }
    return refreshed.user ?? known;
  } catch (failure) {
    noteRateLimitedFromError(failure);
    return keepKnown();
  }
}

let bootSession: Promise<BootResult> | null = null;

/** Runs once per page, even if the provider is mounted twice. */
export function resolveBootSessionUser(setUser: SetUser, setSessionExpiredNotice: SetNotice): Promise<BootResult> {
  bootSession ??= resolveBootSessionOnce(setUser, setSessionExpiredNotice);
  return bootSession;
}

export function startBootWatchdog(onTimeout: () => void): () => void {
  const timer = setTimeout(onTimeout, BOOT_MAX_SPLASH_MS);
  return () => clearTimeout(timer);
}
