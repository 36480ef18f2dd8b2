import { resolvePasswordRulesError } from "@shared/account/sign-up-rules";
import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { msg } from "@shared/i18n/msg";
import { type FormEvent, useState } from "react";
import { useNavigate } from "react-router";
import { assertAuthBridge } from "../../app/bridge";
import { resolveErrorMessage } from "../../base/error-messages";
import { useTranslation } from "../../base/i18n";
import { useWrite } from "../../kit/use-write";
import { isDeadEmailLink } from "./dead-link";

export function useResetPasswordForm(token: string) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const [password, setPassword] = useState("");
  const [passwordError, setPasswordError] = useState<string | null>(null);
  const { run, error } = useWrite();
  const [errorCode, setErrorCode] = useState<string | null>(null);
  const [isSubmitting, setSubmitting] = useState(false);

  async function reset() {
    const rulesError = resolvePasswordRulesError(password);
    if (rulesError) {
      setPasswordError(t(rulesError));
      return;
    }
    setErrorCode(null);
    setSubmitting(true);
    await run(() => assertAuthBridge().resetPassword({ token, password }), {
      done: msg("Password updated. Sign in with your new password."),
      failed(failure) {
        setErrorCode(normalizeAuthIpcError(failure).code);
        setSubmitting(false);
        return resolveErrorMessage(failure, "Reset failed");
      },
      onDone: () => void navigate("/login", { replace: true }),
    });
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
