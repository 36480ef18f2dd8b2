import { type RefObject, useLayoutEffect } from "react";
import { useLatest } from "../base/use-latest";
import { subscribeSessionReauthenticated, subscribeSessionRecovery } from "./session-buses";

interface ReauthRefresh {
  refreshRef: Readonly<RefObject<(options: { force: boolean }) => unknown>>;
  enabled: boolean;
}

/** Calls `refresh` when the network or the session is back, and when the user has signed in again after it expired. */
export function useSessionRecoveryRefresh(refresh: () => unknown, enabled: boolean, reauth?: ReauthRefresh): void {
  const latest = useLatest({ refresh, enabled, reauth });
  // A layout effect, so that it listens before a "Try again" button can be pressed.
  useLayoutEffect(() => {
    const endReauthentication = subscribeSessionReauthenticated(() => {
      const { reauth } = latest.current;
      if (reauth?.enabled) {
        reauth.refreshRef.current({ force: true });
      }
    });
    const endRecovery = subscribeSessionRecovery(() => {
      if (latest.current.enabled) {
        latest.current.refresh();
      }
    });
    return () => {
      endReauthentication();
      endRecovery();
    };
  }, [latest]);
}
