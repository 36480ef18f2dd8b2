import { resolveForgotPasswordErrorMessage } from "@shared/errors/account-mail-wording";
import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { type FormEvent, useRef, useState } from "react";
import { Link } from "react-router";
import { assertAuthBridge } from "../../app/bridge";
import { useRouteDocumentTitle } from "../../app/document-title";
import { resolveFieldErrorMessage } from "../../base/field-errors";
import { useTranslation } from "../../base/i18n";
import { useFocusOnMount } from "../../base/use-focus-on-mount";
import { Button } from "../../kit/button";
import { FormAlert } from "../../kit/fields/form-alert";
import { FormField } from "../../kit/fields/form-field";
import { useWrite } from "../../kit/use-write";
import { AuthCard } from "../auth-card";
import { resolveRateLimitMessage } from "../wait-message";
import { ForgotPasswordSent } from "./forgot-password-sent";

interface RequestErrors {
  error: string | null;
  emailError?: string;
}

export default function ForgotPasswordPage() {
  const { t } = useTranslation();
  const [email, setEmail] = useState("");
  const [sent, setSent] = useState(false);
  const [{ error, emailError }, setErrors] = useState<RequestErrors>({ error: null });
  const { run } = useWrite();
  const [isSubmitting, setSubmitting] = useState(false);
  const emailField = useRef<HTMLInputElement>(null);
  useFocusOnMount(emailField);
  useRouteDocumentTitle(t("Reset your password"));

  function explain(failure: unknown): RequestErrors {
    const normalised = normalizeAuthIpcError(failure);
    return normalised.code === "VALIDATION_ERROR"
      ? { error: null, emailError: resolveFieldErrorMessage(normalised, "email") }
      : { error: resolveRateLimitMessage(normalised) ?? t(resolveForgotPasswordErrorMessage(normalised)) };
  }

  async function requestReset() {
    setErrors({ error: null });
    setSubmitting(true);
    await run(() => assertAuthBridge().forgotPassword({ email }), {
      failed: (failure) => Object.values(explain(failure)).join(""),
      showFailure(failure) {
        setErrors(explain(failure));
        return true;
      },
      onDone: () => setSent(true),
    });
    setSubmitting(false);
  }

  const submit = (event: FormEvent) => {
    event.preventDefault();
    void requestReset();
  };

  return (
    <AuthCard title={t("Reset your password")} subtitle={t("We'll email you a link to choose a new one.")}>
      <FormAlert variant="error" message={error} />
      {sent ? (
        <ForgotPasswordSent email={email} isResending={isSubmitting} onResend={() => void requestReset()} />
      ) : (
        <form className="auth__form" onSubmit={submit}>
          <FormField label={t("Email")} required error={emailError}>
            <input
              className="ui-input ui-input--lg"
              type="email"
              name="email"
              autoComplete="email"
              placeholder="you@company.com"
              required
              ref={emailField}
              value={email}
              onChange={(event) => setEmail(event.target.value)}
            />
          </FormField>
          <Button type="submit" variant="primary" size="lg" block loading={isSubmitting} loadingLabel={t("Sending…")}>
            {t("Send reset link")}
          </Button>
        </form>
      )}
      <p className="auth__foot">
        <Link className="app-link" to="/login">
          {t("Back to log in")}
        </Link>
      </p>
    </AuthCard>
  );
}
