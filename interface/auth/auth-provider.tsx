import type { StoredAccountSummary, UserProfile } from "@shared/account/profile";
import type { AuthLoginResult, AuthSessionChange, AuthSessionSnapshot } from "@shared/ipc/session";
import { type ReactNode, useCallback, useEffect, useMemo, useRef, useState } from "react";
import { assertAuthBridge, isDesktopBridgeReady } from "../app/bridge";
import { applyRateLimitBackoffUntil } from "../app/rate-limit";
import { setScopedStorageUserId } from "../data/scoped-storage";
import { type Auth, AuthContext } from "./auth-context";
import { useAuthBootLifecycle } from "./use-auth-boot-lifecycle";

/** Why the user was signed out, for the sign-in page to tell. */
type SignedOutNotice = "expired" | "suspended" | null;

interface AuthProviderProps {
  children: ReactNode;
  /** Starts to load the code of the page that will be shown next. */
  preloadPage: (who: "guest" | "signedIn") => void;
}

/** Mirrors the session, which the main process owns. */
export function AuthProvider({ children, preloadPage }: AuthProviderProps) {
  const [user, setUserState] = useState<UserProfile | null>(null);
  const [accounts, setAccounts] = useState<readonly StoredAccountSummary[]>([]);
  const [activeUserId, setActiveUserId] = useState<string | null>(null);
  const [notice, setNotice] = useState<SignedOutNotice>(null);
  const signIn = useRef<{ heldBack: AuthSessionChange | null } | null>(null);

  const setUser = useCallback((next: UserProfile | null) => {
    // Before anything renders for this user and reads what they stored.
    setScopedStorageUserId(next?.id ?? null);
    setUserState(next);
  }, []);

  const setSessionExpiredNotice = useCallback((shown: boolean) => {
    setNotice((current) => (shown ? "expired" : current === "expired" ? null : current));
  }, []);

  const applySessionSnapshot = useCallback(
    (snapshot: AuthSessionSnapshot) => {
      setUser(snapshot.user);
      setAccounts(snapshot.accounts);
      setActiveUserId(snapshot.activeUserId ?? snapshot.user?.id ?? null);
    },
    [setUser],
  );

  const applySessionChange = useCallback(
    (change: AuthSessionChange) => {
      applySessionSnapshot(change);
      if (change.user) {
        setNotice(null);
      } else if (change.reason === "expired" || change.reason === "suspended") {
        setNotice(change.reason);
      }
    },
    [applySessionSnapshot],
  );

  useEffect(() => {
    if (!isDesktopBridgeReady()) {
      return;
    }
    const unsubscribers = [
      window.app.onRateLimited(({ backoffUntilMs }) => applyRateLimitBackoffUntil(backoffUntilMs)),
      window.auth.onSessionChanged((change) => {
        if (signIn.current) {
          signIn.current.heldBack = change;
        } else {
          applySessionChange(change);
        }
      }),
    ];
    return () => {
      for (const unsubscribe of unsubscribers) {
        unsubscribe();
      }
    };
  }, [applySessionChange]);

  const isLoading = useAuthBootLifecycle({
    user,
    setUser,
    setSessionExpiredNotice,
    applySessionSnapshot,
    onResolved: preloadPage,
  });

  const actions = useMemo(() => {
    /**
     * The session's change is pushed before the answer arrives. Taken at once it would send the window to the launch
     * path before the sign-in page can open the route that was asked for.
     */
    async function signInWith(request: () => Promise<AuthLoginResult>): Promise<AuthLoginResult> {
      const running: { heldBack: AuthSessionChange | null } = { heldBack: null };
      signIn.current = running;
      try {
        const result = await request();
        if (result.status === "authenticated") {
          preloadPage("signedIn");
        }
        return result;
      } catch (failure) {
        if (running.heldBack) {
          applySessionChange(running.heldBack);
        }
        throw failure;
      } finally {
        signIn.current = null;
      }
    }

    return {
      clearSessionExpiredNotice: () => setSessionExpiredNotice(false),
      clearAccountSuspendedNotice: () => setNotice(null),
      login: async (email: string, password: string) => signInWith(() => assertAuthBridge().login({ email, password })),
      register: async (email: string, password: string, username: string) =>
        signInWith(() => assertAuthBridge().register({ email, password, username })),
      async applyAuthenticatedSession() {
        const snapshot = await assertAuthBridge().getSession();
        if (!snapshot.user) {
          throw new Error("Sign-in succeeded but no user profile was returned.");
        }
        applySessionSnapshot(snapshot);
        setNotice(null);
      },
      async logout() {
        const snapshot = await assertAuthBridge().logout();
        applySessionSnapshot(snapshot);
        setNotice(null);
        return snapshot.user;
      },
    };
  }, [applySessionChange, applySessionSnapshot, setSessionExpiredNotice, preloadPage]);

  const auth = useMemo<Auth>(
    () => ({
      ...actions,
      user,
      accounts,
      activeUserId,
      isLoading,
      isAuthenticated: user !== null,
      status: isLoading ? "loading" : user ? "authenticated" : "signed-out",
      sessionExpiredNotice: notice === "expired",
      accountSuspendedNotice: notice === "suspended",
    }),
    [actions, user, accounts, activeUserId, isLoading, notice],
  );
  return <AuthContext value={auth}>{children}</AuthContext>;
}
