import type { ImpersonationState } from "@shared/account/impersonation";
import type { StoredAccountSummary, UserProfile } from "@shared/account/profile";
import type { AuthSessionChange, AuthSessionSnapshot } from "@shared/ipc/session";
import { useMemo, useState } from "react";
import { useLatest } from "../base/use-latest";
import { setScopedStorageUserId } from "../data/scoped-storage";
import {
  runAuthAccountLogoutSideEffects,
  runAuthAccountSessionChange,
  runAuthSessionRestoredSideEffects,
} from "./account-change";
import { isIdentityChange, resolveNotice, resolveSessionChangeAction, type SignedOutNotice } from "./session-changes";
import { useSessionExpiryState } from "./use-session-expiry";

interface ShownSession {
  user: UserProfile | null;
  accounts: readonly StoredAccountSummary[];
  activeUserId: string | null;
  impersonation: ImpersonationState | null;
}

const NOBODY: ShownSession = { user: null, accounts: [], activeUserId: null, impersonation: null };

interface Reactions {
  warmAuthenticatedShell: () => void;
  notifyImpersonationEnded: () => void;
}

/** The session as shown on screen. `follow` contains the functions that update it, which stay the same objects. */
export function useShownSession(reactions: Reactions) {
  const [session, setSession] = useState(NOBODY);
  const [notice, setNotice] = useState<SignedOutNotice>(null);
  const { expiredUserId, getExpiredUserId, markExpired, clearExpired } = useSessionExpiryState();
  const rendered = useLatest({ session, reactions });

  const follow = useMemo(() => {
    const changeAccount = () => runAuthAccountSessionChange(() => rendered.current.reactions.warmAuthenticatedShell());

    function applySessionSnapshot({ user, accounts, activeUserId, impersonation }: AuthSessionSnapshot) {
      clearExpired();
      // Must happen before components of this user read their stored settings.
      setScopedStorageUserId(user?.id ?? null);
      setSession({
        user,
        accounts,
        activeUserId: activeUserId ?? user?.id ?? null,
        impersonation: impersonation ?? null,
      });
    }

    /** Shows a session that the user has asked for by signing in or switching accounts. */
    function enter(snapshot: AuthSessionSnapshot) {
      applySessionSnapshot(snapshot);
      setNotice(null);
      if (snapshot.user) {
        changeAccount();
      } else {
        runAuthAccountLogoutSideEffects();
      }
    }

    function handleAuthSessionChange(change: AuthSessionChange) {
      const previousUserId = rendered.current.session.user?.id ?? null;
      const action = resolveSessionChangeAction({
        reason: change.reason,
        nextUserId: change.user?.id ?? null,
        currentUserId: previousUserId,
        expiredUserId: getExpiredUserId(),
      });
      if (action === "ignore") {
        return;
      }
      if (action === "expire-in-place" && previousUserId !== null) {
        setSession((before) => ({ ...before, accounts: change.accounts }));
        markExpired(previousUserId);
        return;
      }
      applySessionSnapshot(change);
      const nextNotice = resolveNotice(change);
      if (nextNotice !== undefined) {
        setNotice(nextNotice);
      }
      if (action === "restore-in-place") {
        runAuthSessionRestoredSideEffects();
      } else if (action === "switch-user" || isIdentityChange(change, previousUserId)) {
        changeAccount();
      } else if (!change.user) {
        runAuthAccountLogoutSideEffects();
      }
      if (change.user && change.reason === "impersonation-ended") {
        rendered.current.reactions.notifyImpersonationEnded();
      }
    }

    return {
      applySessionSnapshot,
      enter,
      handleAuthSessionChange,
      setNotice,
      /** Only used during the start. */
      setUser(user: UserProfile | null) {
        setScopedStorageUserId(user?.id ?? null);
        setSession((before) => ({ ...before, user }));
      },
      getShown: () => ({ ...rendered.current.session, isExpired: getExpiredUserId() !== null }),
    };
  }, [rendered, getExpiredUserId, markExpired, clearExpired]);

  return { session, notice, expiredUserId, follow };
}

export type SessionFollower = ReturnType<typeof useShownSession>["follow"];
