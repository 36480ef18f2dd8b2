import { resolvePasswordRulesError } from "@shared/account/sign-up-rules";
import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { type FormEvent, useState } from "react";
import { useNavigate } from "react-router";
import { assertAuthBridge } from "../../app/bridge";
import { resolveErrorMessage } from "../../base/error-messages";
import { useTranslation } from "../../base/i18n";
import { useToast } from "../../kit/toasts/toast-provider";
import { isDeadEmailLink } from "./dead-link";

interface ResetErrors {
  error: string | null;
  errorCode: string | null;
}

const NO_ERRORS: ResetErrors = { error: null, errorCode: null };

export function useResetPasswordForm(token: string) {
  const { t } = useTranslation();
  const { toast } = useToast();
  const navigate = useNavigate();
  const [password, setPassword] = useState("");
  const [passwordError, setPasswordError] = useState<string | null>(null);
  const [{ error, errorCode }, setErrors] = useState(NO_ERRORS);
  const [isSubmitting, setSubmitting] = useState(false);

  async function reset() {
    const rulesError = resolvePasswordRulesError(password);
    if (rulesError) {
      setPasswordError(t(rulesError));
      return;
    }
    setErrors(NO_ERRORS);
    setSubmitting(true);
    try {
      await assertAuthBridge().resetPassword({ token, password });
      toast.success(t("Password updated. Sign in with your new password."));
      void navigate("/login", { replace: true });
    } catch (failure) {
      setErrors({
        error: resolveErrorMessage(failure, "Reset failed"),
        errorCode: normalizeAuthIpcError(failure).code,
      });
      setSubmitting(false);
    }
  }

  return {
    password,
    passwordError,
    error,
    isSubmitting,
    linkDead: isDeadEmailLink(token, errorCode),
    handlePasswordChange(value: string) {
      setPassword(value);
      setPasswordError(null);
    },
    handleSubmit(event: FormEvent) {
      event.preventDefault();
      void reset();
    },
  };
}
