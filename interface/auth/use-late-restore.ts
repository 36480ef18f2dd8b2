import { useEffect, useRef } from "react";
import { isDesktopBridgeReady } from "../app/bridge";
import { retryLater } from "../data/retry-later";
import { subscribeSessionRecovery } from "../data/session-buses";
import type { AuthStatus } from "./auth-context";
import type { SessionFollower } from "./use-shown-session";

/** A client that starts before the network does has a saved session and no user. It goes on asking for that session. */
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
    // A session that comes of it is told like any other, and so is one that has run out.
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
