import { type ReactNode, useCallback, useEffect, useMemo, useState } from "react";
import { assertAuthBridge, isDesktopBridgeReady } from "../app/bridge";
import { useTranslation } from "../base/i18n";
import { applyRateLimitBackoffUntil } from "../base/rate-limit";
import { finishPendingWrites } from "../data/pending-writes";
import { useToast } from "../kit/toasts/toast-provider";
import { createAuthActions } from "./auth-actions";
import { type Auth, AuthContext } from "./auth-context";
import { createChangeGate } from "./change-gate";
import { resolveAuthStatus } from "./session-changes";
import { useAuthBootLifecycle } from "./use-auth-boot-lifecycle";
import { useLateRestore } from "./use-late-restore";
import { type SessionFollower, useShownSession } from "./use-shown-session";

interface AuthProviderProps {
  children: ReactNode;
  /** Loads the code of the page that will be shown next. While somebody is signing in, that isn't certain yet. */
  preloadPage: (who: "guest" | "signingIn" | "signedIn") => Promise<void> | void;
  /** Loads the data that the signed-in window shows first. */
  warmCaches?: () => Promise<void>;
}

/** Follows the session of the main process. */
export function AuthProvider({ children, preloadPage, warmCaches }: AuthProviderProps) {
  const { t } = useTranslation();
  const { accountToast } = useToast();

  const warmAuthenticatedShell = useCallback(() => {
    if (isDesktopBridgeReady()) {
      // If this fails, the pages load the data themselves.
      void warmCaches?.().catch(() => {});
    }
    return preloadPage("signedIn");
  }, [preloadPage, warmCaches]);

  const { session, notice, expiredUserId, follow } = useShownSession({
    warmAuthenticatedShell,
    notifyImpersonationEnded: () => accountToast.info(t("Returned to your staff session.")),
  });
  const { user, accounts, activeUserId, impersonation } = session;

  const gate = useMemo(() => createChangeGate(follow.handleAuthSessionChange), [follow]);
  const actions = useMemo(
    () => createAuthActions(follow, gate, () => preloadPage("signingIn")),
    [follow, gate, preloadPage],
  );

  useEffect(() => {
    const ends = [
      window.app?.onRateLimited?.(({ backoffUntilMs }) => applyRateLimitBackoffUntil(backoffUntilMs)),
      window.auth?.onSessionChanged?.(gate.receive),
    ];
    return () => {
      for (const end of ends) {
        end?.();
      }
    };
  }, [gate]);

  const isLoading = useAuthBootLifecycle({
    user,
    setUser: follow.setUser,
    setSessionExpiredNotice: (shown) => follow.setNotice(shown ? "expired" : null),
    applySessionSnapshot: follow.applySessionSnapshot,
    onResolved: (who) => (who === "signedIn" ? warmAuthenticatedShell() : preloadPage(who)),
  });

  useEffect(() => {
    // Until the splash is gone, nobody would see the message. The main process keeps it.
    if (isLoading) {
      return;
    }
    return window.auth?.onImpersonationError?.(({ message }) => accountToast.error(message));
  }, [isLoading, accountToast]);

  const status = resolveAuthStatus(isLoading, user !== null, expiredUserId);
  useLateRestore(status, follow);

  const exit = useExitImpersonation(follow);

  const auth = useMemo<Auth>(() => {
    const suspension = typeof notice === "object" ? notice : null;
    const clearNotice = () => follow.setNotice(null);
    return {
      ...actions,
      ...exit,
      user,
      accounts,
      activeUserId,
      isLoading,
      isAuthenticated: user !== null,
      status,
      isAwaitingService: notice === "unreachable",
      sessionExpiredNotice: notice === "expired",
      clearSessionExpiredNotice: () => follow.setNotice((current) => (current === "expired" ? null : current)),
      accountSuspension: suspension,
      accountSuspendedNotice: suspension !== null,
      reportAccountSuspended: (details) => follow.setNotice({ details }),
      clearAccountSuspendedNotice: clearNotice,
      accountDeletedNotice: notice === "deleted",
      clearAccountDeletedNotice: clearNotice,
      impersonation,
      isImpersonating: impersonation !== null,
    };
  }, [actions, exit, follow, user, accounts, activeUserId, impersonation, isLoading, status, notice]);
  return <AuthContext value={auth}>{children}</AuthContext>;
}

function useExitImpersonation({ applySessionSnapshot }: SessionFollower) {
  const [isExitingImpersonation, setExiting] = useState(false);
  return useMemo(
    () => ({
      isExitingImpersonation,
      async exitImpersonation() {
        setExiting(true);
        try {
          await finishPendingWrites();
          applySessionSnapshot(await assertAuthBridge().exitImpersonation());
        } finally {
          setExiting(false);
        }
      },
    }),
    [isExitingImpersonation, applySessionSnapshot],
  );
}
