import type { UserProfile } from "@shared/account/profile";
import { msg } from "@shared/i18n/msg";
import type { AuthSessionSnapshot } from "@shared/ipc/session";
import { useEffect, useEffectEvent, useState } from "react";
import {
  scheduleBootHandoff,
  setBootSplashStatus,
  startBootSplashSessionProgress,
  waitRemainingBootMinDuration,
} from "../app/boot-splash";
import { isDesktopBridgeReady } from "../app/bridge";
import { resolveBootSessionUser, startBootWatchdog } from "./boot-session";

interface BootLifecycle {
  user: UserProfile | null;
  setUser: (user: UserProfile | null) => void;
  setSessionExpiredNotice: (shown: boolean) => void;
  applySessionSnapshot: (snapshot: AuthSessionSnapshot) => void;
  /** Awaited by the start. If the page's code isn't loaded when it is first rendered, React delays it by 300 ms. */
  onResolved: (who: "guest" | "signedIn") => Promise<void> | void;
}

/** Restores the session behind the splash. Returns whether that is still running. */
export function useAuthBootLifecycle(boot: BootLifecycle): boolean {
  const [isLoading, setIsLoading] = useState(true);
  const signedIn = boot.user !== null;

  const resolveSession = useEffectEvent(async (isCancelled: () => boolean) => {
    const { user, fastPath } = await resolveBootSessionUser(boot.setUser, boot.setSessionExpiredNotice);
    if (!isCancelled()) {
      const prepared = boot.onResolved(user ? "signedIn" : "guest");
      if (isDesktopBridgeReady()) {
        // Ask again: the main process may have signed out a user whose refresh failed.
        boot.applySessionSnapshot(await window.auth.getSession());
      }
      await prepared;
    }
    return fastPath;
  });

  useEffect(() => {
    let cancelled = false;
    const isCancelled = () => cancelled;
    const end = () => {
      if (!cancelled) {
        setIsLoading(false);
      }
    };
    const stopWatchdog = startBootWatchdog(end);
    const startedAt = Date.now();
    const stopProgress = startBootSplashSessionProgress();
    void resolveSession(isCancelled)
      .catch(() => false)
      .then(async (fastPath) => {
        if (!cancelled) {
          stopProgress();
          setBootSplashStatus(msg("Almost ready…"));
          await waitRemainingBootMinDuration(startedAt, { skipMinimum: fastPath });
          stopWatchdog();
          end();
        }
      });
    return () => {
      cancelled = true;
      stopWatchdog();
      stopProgress();
    };
  }, []);

  useEffect(() => {
    if (isLoading) {
      return;
    }
    if (signedIn) {
      setBootSplashStatus(msg("Loading workspace…"));
    } else {
      scheduleBootHandoff();
    }
  }, [isLoading, signedIn]);

  return isLoading;
}
