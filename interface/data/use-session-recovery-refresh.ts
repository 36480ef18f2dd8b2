import { type RefObject, useLayoutEffect } from "react";
import { useLatest } from "../base/use-latest";
import { subscribeSessionReauthenticated, subscribeSessionRecovery } from "./session-buses";

interface ReauthRefresh {
  refreshRef: Readonly<RefObject<(options: { force: boolean }) => unknown>>;
  enabled: boolean;
}

/** Retries when the session or the network is back, and fetches anew when the user had to sign in again. */
export function useSessionRecoveryRefresh(refresh: () => unknown, enabled: boolean, reauth?: ReauthRefresh): void {
  const latest = useLatest({ refresh, enabled, reauth });
  // From the moment a "Try again" is on screen, it must be heard.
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
