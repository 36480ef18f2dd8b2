import { resolveEmailVerificationSendErrorMessage } from "@shared/errors/account-mail-wording";
import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { useState } from "react";
import { assertAuthBridge } from "../../app/bridge";
import { useTranslation } from "../../base/i18n";
import { noteRateLimitedFromError } from "../../base/rate-limit";
import { useIsOnScreen } from "../../base/use-is-on-screen";
import { useToast } from "../../kit/toasts/toast-provider";
import { resolveRateLimitMessage } from "../wait-message";

interface SendFeedback {
  sendMessage: string | null;
  sendError: string | null;
}

const NO_FEEDBACK: SendFeedback = { sendMessage: null, sendError: null };

/** Sends the verification e-mail again. `onVerified` is called if the address is already verified. */
export function useEmailVerificationActions(onVerified?: () => void) {
  const { t } = useTranslation();
  const { toast } = useToast();
  const isOnScreen = useIsOnScreen();
  const [isSending, setSending] = useState(false);
  const [feedback, setFeedback] = useState(NO_FEEDBACK);

  function explain(failure: unknown): SendFeedback {
    noteRateLimitedFromError(failure);
    const error = normalizeAuthIpcError(failure);
    const message = resolveRateLimitMessage(error) ?? t(resolveEmailVerificationSendErrorMessage(error));
    if (error.code !== "EMAIL_ALREADY_VERIFIED") {
      return { ...NO_FEEDBACK, sendError: message };
    }
    onVerified?.();
    return { ...NO_FEEDBACK, sendMessage: message };
  }

  return {
    isSending,
    ...feedback,
    clearSendFeedback: () => setFeedback(NO_FEEDBACK),
    async resendVerificationEmail() {
      setSending(true);
      setFeedback(NO_FEEDBACK);
      try {
        const { message } = await assertAuthBridge().resendVerificationEmail();
        setFeedback({ ...NO_FEEDBACK, sendMessage: message });
        toast.success(t("Verification email sent"));
      } catch (failure) {
        const told = explain(failure);
        setFeedback(told);
        if (told.sendError && !isOnScreen.current) {
          toast.error(told.sendError);
        }
      }
      setSending(false);
    },
  };
}
