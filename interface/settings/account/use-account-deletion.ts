import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { useState } from "react";
import { buildAccountSwitchToastMessage, nameAccount, shouldNotifyAccountSwitch } from "../../auth/accounts/labels";
import { useAuth } from "../../auth/auth-context";
import { clearRememberedPassword } from "../../auth/remembered-login";
import { useAuthMethods } from "../../auth/use-auth-methods";
import { resolveErrorMessage } from "../../base/error-messages";
import { useTranslation } from "../../base/i18n";
import { useLatest } from "../../base/use-latest";
import { useToast } from "../../kit/toasts/toast-provider";

/** The user has to type this, in every language. */
export const DELETE_CONFIRMATION_TEXT = "DELETE";

const ACCOUNT_DELETE_UNAVAILABLE_MESSAGE =
  "We couldn't delete your account right now. Try again in a few minutes. If it keeps happening, contact support.";

const FAILURE_MESSAGES = new Map([
  ["UNAUTHORIZED", "Your session ended. Sign in again, then try deleting your account."],
  ["REQUEST_FAILED", "Tarnivex can't reach the server. Check your connection and try again."],
  ["NOT_FOUND", ACCOUNT_DELETE_UNAVAILABLE_MESSAGE],
  ["INTERNAL_ERROR", ACCOUNT_DELETE_UNAVAILABLE_MESSAGE],
]);

const resolveAccountDeletionErrorMessage = (failure: unknown): string =>
  FAILURE_MESSAGES.get(normalizeAuthIpcError(failure).code) ??
  resolveErrorMessage(failure, "Could not delete your account.");

interface Flow {
  step: "idle" | "warn" | "confirm";
  confirmationText: string;
  currentPassword: string;
  error: string | null;
}

const IDLE: Flow = { step: "idle", confirmationText: "", currentPassword: "", error: null };

export type AccountDeletion = ReturnType<typeof useAccountDeletionDialog>;

export function useAccountDeletionDialog() {
  const { t } = useTranslation();
  const { accountToast: toast } = useToast();
  const { user, accounts, deleteAccount } = useAuth();
  const methods = useAuthMethods();
  const [flow, setFlow] = useState(IDLE);
  const [isDeleting, setDeleting] = useState(false);
  const latestStep = useLatest(flow.step);
  const set = (change: Partial<Flow>) => setFlow((current) => ({ ...current, ...change }));

  const { hasPassword } = methods;
  const canSubmit = flow.confirmationText === DELETE_CONFIRMATION_TEXT && (!hasPassword || flow.currentPassword !== "");

  // Everything after the deletion happens here, because the page disappears with the account.
  async function submitDelete() {
    if (!canSubmit || isDeleting) {
      return;
    }
    setDeleting(true);
    set({ error: null });
    try {
      const nextUser = await deleteAccount({
        confirmation: DELETE_CONFIRMATION_TEXT,
        ...(hasPassword && { currentPassword: flow.currentPassword }),
      });
      clearRememberedPassword();
      setFlow(IDLE);
      toast.success(
        nextUser && shouldNotifyAccountSwitch(user?.id, nextUser)
          ? `Account deleted. ${buildAccountSwitchToastMessage(nameAccount(nextUser, accounts))}`
          : t("Account deleted"),
      );
    } catch (failure) {
      const error = resolveAccountDeletionErrorMessage(failure);
      // The dialog may have been closed with Escape. Show the error as a toast then.
      if (latestStep.current === "confirm") {
        set({ error });
      } else {
        toast.error(error);
      }
    }
    setDeleting(false);
  }

  return {
    ...flow,
    email: user?.email,
    methods,
    isDeleting,
    canSubmit,
    set,
    openDeleteFlow() {
      setFlow({ ...IDLE, step: "warn" });
      if (methods.isUnavailable) {
        void methods.reload();
      }
    },
    continueFromWarn: () => set({ step: "confirm" }),
    cancel: () => setFlow(IDLE),
    submitDelete,
  };
}
