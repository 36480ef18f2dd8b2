import { useEffect, useRef } from "react";
import { isDesktopBridgeReady } from "../app/bridge";
import { retryLater } from "../data/retry-later";
import { subscribeSessionRecovery } from "../data/session-buses";
import type { AuthStatus } from "./auth-context";
import type { SessionFollower } from "./use-shown-session";

/**
 * If the client starts before the network is available, it has a saved session but no user. This retries until the
 * session is restored.
 */
export function useLateRestore(status: AuthStatus, { setNotice }: SessionFollower): void {
  const hadUser = useRef(false);
  useEffect(() => {
    hadUser.current ||= status === "authenticated";
    if (status !== "signed-out" || hadUser.current || !isDesktopBridgeReady()) {
      return;
    }
    let ended = false;
    async function look() {
      const isSaved = await window.auth.hasRefreshToken().catch(() => false);
      if (!ended && isSaved) {
        setNotice((shown) => shown ?? "unreachable");
        retryLater();
      }
    }
    // The result is pushed like any other change, so only look at the current state afterwards.
    const restore = () => void window.auth.refresh().then(look, look);

    void look();
    const endRecovery = subscribeSessionRecovery(restore);
    window.addEventListener("online", restore);
    return () => {
      ended = true;
      endRecovery();
      window.removeEventListener("online", restore);
    };
  }, [status, setNotice]);
}
