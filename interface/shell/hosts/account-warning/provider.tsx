import { extractCode } from "@shared/errors/read-error";
import {
  type AccountWarning,
  isAccountWarningAlreadyAcknowledgedError,
  isAccountWarningNotFoundError,
} from "@shared/support/account-warnings";
import { type ReactNode, useCallback, useEffect, useMemo, useRef, useState } from "react";
import { useAuth } from "../../../auth/auth-context";
import { resolveErrorMessage } from "../../../base/error-messages";
import { provided } from "../../../base/provided";
import { isRateLimitBackoffActive } from "../../../base/rate-limit";
import { useNotifications } from "../../../core/inbox/notification-provider";
import { emitNotificationsInvalidate, onNotificationsInvalidate } from "../../../data/data-events";
import { useToast } from "../../../kit/toasts/toast-provider";

interface AccountWarningValue {
  pendingWarning: AccountWarning | null;
  isLoading: boolean;
  acknowledging: boolean;
  refreshPendingWarning: (options?: { force?: boolean }) => Promise<void>;
  acknowledgePendingWarning: () => Promise<void>;
}

export const [AccountWarningContext, useAccountWarning] = provided<AccountWarningValue>(
  "useAccountWarning",
  "AccountWarningProvider",
);

export function shouldClearPendingWarningAfterAckError(failure: unknown): boolean {
  const code = extractCode(failure);
  return isAccountWarningAlreadyAcknowledgedError(code) || isAccountWarningNotFoundError(code);
}

export function AccountWarningProvider({ children }: { children: ReactNode }) {
  const userId = useAuth().user?.id;
  const { markRead, refresh: refreshInbox } = useNotifications();
  const { toast } = useToast();
  const [pendingWarning, setPendingWarning] = useState<AccountWarning | null>(null);
  const [isLoading, setLoading] = useState(false);
  const [acknowledging, setAcknowledging] = useState(false);
  const loads = useRef(0);

  /** Also ignores answers to earlier requests. */
  const settle = useCallback((warning: AccountWarning | null | undefined) => {
    loads.current += 1;
    setLoading(false);
    setPendingWarning((before) => (warning === undefined ? before : warning));
  }, []);

  const refreshPendingWarning = useCallback(
    async ({ force = false } = {}) => {
      if (!userId || (!force && isRateLimitBackoffActive())) {
        return;
      }
      const load = ++loads.current;
      setLoading(true);
      // If the service can't be reached, there is no warning, so that nobody is locked out.
      const { warning } = await window.trustSafety
        .getPendingAccountWarning()
        .catch(() => ({ warning: force ? null : undefined }));
      if (load === loads.current) {
        settle(warning);
      }
    },
    [userId, settle],
  );

  useEffect(() => {
    const check = () => void refreshPendingWarning({ force: true });
    check();
    window.addEventListener("focus", check);
    const endInvalidation = onNotificationsInvalidate(check);
    return () => {
      window.removeEventListener("focus", check);
      endInvalidation();
      settle(null);
    };
  }, [refreshPendingWarning, settle]);

  const acknowledgePendingWarning = useCallback(async () => {
    if (!pendingWarning) {
      return;
    }
    setAcknowledging(true);
    try {
      await window.trustSafety.acknowledgeAccountWarning(pendingWarning.id);
      settle(null);
      if (pendingWarning.notificationId) {
        await markRead(pendingWarning.notificationId);
      }
      // Reload the inbox and check for another warning.
      emitNotificationsInvalidate();
    } catch (failure) {
      if (shouldClearPendingWarningAfterAckError(failure)) {
        settle(null);
        void refreshInbox({ force: true });
      } else {
        toast.error(resolveErrorMessage(failure, "Could not save your acknowledgement. Try again."));
      }
    }
    setAcknowledging(false);
  }, [pendingWarning, markRead, refreshInbox, settle, toast]);

  const value = useMemo(
    () => ({ pendingWarning, isLoading, acknowledging, refreshPendingWarning, acknowledgePendingWarning }),
    [pendingWarning, isLoading, acknowledging, refreshPendingWarning, acknowledgePendingWarning],
  );
  return <AccountWarningContext value={value}>{children}</AccountWarningContext>;
}
