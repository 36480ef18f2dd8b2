import { resolveEmailVerificationSendErrorMessage } from "@shared/errors/account-mail-wording";
import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { msg } from "@shared/i18n/msg";
import { useState } from "react";
import { assertAuthBridge } from "../../app/bridge";
import { useTranslation } from "../../base/i18n";
import { useWrite } from "../../kit/use-write";
import { resolveRateLimitMessage } from "../wait-message";

interface SendFeedback {
  sendMessage: string | null;
  sendError: string | null;
}

const NO_FEEDBACK: SendFeedback = { sendMessage: null, sendError: null };

/** Sends the verification e-mail again. `onVerified` is called if the address is already verified. */
export function useEmailVerificationActions(onVerified?: () => void) {
  const { t } = useTranslation();
  const { run } = useWrite();
  const [isSending, setSending] = useState(false);
  const [feedback, setFeedback] = useState(NO_FEEDBACK);

  function explain(failure: unknown): SendFeedback {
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
      await run(() => assertAuthBridge().resendVerificationEmail(), {
        done: msg("Verification email sent"),
        failed: (failure) => Object.values(explain(failure)).join(""),
        showFailure(failure) {
          setFeedback(explain(failure));
          return true;
        },
        onDone: ({ message }) => setFeedback({ ...NO_FEEDBACK, sendMessage: message }),
      });
      setSending(false);
    },
  };
}
