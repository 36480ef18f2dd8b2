import { PASSWORD_MIN_LENGTH, PASSWORD_RULES_MESSAGE } from "@shared/account/sign-up-rules";
import { isAuthApiUnreachableMessage } from "@shared/errors/sign-in-wording";
import type { FormEvent } from "react";
import { desktopBridgeUnavailableMessage } from "../app/bridge";
import { useTranslation } from "../app/i18n";
import { Button, Checkbox, FormAlert, FormField, PasswordField } from "../kit";
import type { useAuthEmailFormState } from "./use-auth-email-form-state";
import type { useAuthScreenActions } from "./use-auth-screen-actions";
import type { useAuthRateLimitCooldown } from "./use-sign-in-cooldown";

interface AuthEmailFormProps {
  isSignup: boolean;
  fields: ReturnType<typeof useAuthEmailFormState>;
  cooldown: ReturnType<typeof useAuthRateLimitCooldown>;
  actions: ReturnType<typeof useAuthScreenActions>;
  /** No sign-in can start now. */
  blocked: boolean;
  onSubmit: () => void;
  onCreateAccount: () => void;
}

export function AuthEmailForm(props: AuthEmailFormProps) {
  const { isSignup, fields, actions, blocked, onSubmit } = props;
  const { t } = useTranslation();

  const submit = (event: FormEvent) => {
    event.preventDefault();
    onSubmit();
  };

  return (
    <form className="auth__form" onSubmit={submit}>
      <AuthEmailFormNotices {...props} />
      <FormField label={t("Email")} required error={actions.fieldErrors.email}>
        <input
          className="ui-input ui-input--lg"
          type="email"
          name="email"
          autoComplete="username"
          placeholder="you@company.com"
          required
          value={fields.email}
          onChange={(event) => fields.setEmail(event.target.value)}
        />
      </FormField>
      <FormField
        label={t("Password")}
        required
        error={actions.fieldErrors.password}
        hint={isSignup ? t(PASSWORD_RULES_MESSAGE) : undefined}
      >
        <PasswordField
          className="ui-input--lg"
          name="password"
          autoComplete={isSignup ? "new-password" : "current-password"}
          placeholder="••••••••"
          minLength={isSignup ? PASSWORD_MIN_LENGTH : 1}
          required
          value={fields.password}
          onChange={(event) => fields.setPassword(event.target.value)}
        />
      </FormField>
      {!isSignup && (
        <Checkbox
          label={t("Remember email on this device")}
          disabled={!actions.bridgeReady}
          checked={fields.rememberEmail}
          onChange={(event) => fields.toggleRememberEmail(event.target.checked)}
        />
      )}
      <Button
        type="submit"
        variant="primary"
        size="lg"
        block
        disabled={blocked}
        loading={actions.isSubmitting}
        loadingLabel={isSignup ? t("Creating account…") : t("Logging in…")}
      >
        {isSignup ? t("Create account") : t("Log in")}
      </Button>
    </form>
  );
}

function AuthEmailFormNotices({ cooldown, actions, onSubmit, onCreateAccount }: AuthEmailFormProps) {
  const { t } = useTranslation();
  const waitMessage =
    (cooldown.accountLockActive && cooldown.accountLockMessage) ||
    (cooldown.rateLimitActive && cooldown.rateLimitMessage);
  return (
    <>
      {waitMessage && <FormAlert variant="warning" message={waitMessage} />}
      {actions.error && (
        <FormAlert
          variant="error"
          message={
            <>
              {actions.error}
              {isAuthApiUnreachableMessage(actions.error) && (
                <p>
                  <button type="button" className="app-link" onClick={onSubmit}>
                    {t("Try again")}
                  </button>
                </p>
              )}
              {actions.suggestSignupOnLoginError && (
                <p>
                  {t("No account yet?")}{" "}
                  <button type="button" className="app-link" onClick={onCreateAccount}>
                    {t("Create one")}
                  </button>
                </p>
              )}
            </>
          }
        />
      )}
      {!actions.bridgeReady && <FormAlert variant="warning" message={desktopBridgeUnavailableMessage()} />}
    </>
  );
}
