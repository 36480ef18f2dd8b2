import { useRef } from "react";
import { desktopBridgeUnavailableMessage } from "../app/bridge";
import { useTranslation } from "../base/i18n";
import { useFocusOnMount } from "../base/use-focus-on-mount";
import { Button } from "../kit/button";
import { ModalShell } from "../kit/dialog/modal-shell";
import { useExitGuard } from "../kit/dialog/unsaved-changes";
import { FormAlert } from "../kit/fields/form-alert";
import { FormField } from "../kit/fields/form-field";
import { PasswordField } from "../kit/fields/password-field";
import { useAuth } from "./auth-context";
import { AuthOr } from "./auth-or";
import { MfaChallengePanel } from "./second-factor/mfa-challenge-panel";
import { AuthSocialButtons } from "./social-buttons";
import { type SessionReauthForm, useSessionReauthForm } from "./use-session-reauth-form";
import "./session-expired-dialog.css";

/** Asks for a new sign-in over the signed-in window, which keeps the user's unsaved input. */
export default function SessionExpiredDialog() {
  const { t } = useTranslation();
  const { user, abandonExpiredSession } = useAuth();
  const confirmExit = useExitGuard();
  const email = user?.email ?? "";
  const form = useSessionReauthForm(email);
  const { ways, error, limitMessage } = form;
  const { mfaChallenge } = ways.mfa;

  return (
    <ModalShell
      open
      dismissible={false}
      onClose={() => {}}
      title={t("Session expired")}
      // The forms for the second factor submit themselves.
      onSubmit={mfaChallenge ? undefined : form.submitPassword}
      footer={
        <>
          <Button variant="ghost" disabled={ways.isSubmitting} onClick={() => confirmExit(abandonExpiredSession)}>
            {t("Use a different account")}
          </Button>
          {!mfaChallenge && (
            <Button
              type="submit"
              variant="primary"
              disabled={ways.blocked}
              loading={ways.isSubmitting}
              loadingLabel={t("Signing in…")}
            >
              {t("Sign in")}
            </Button>
          )}
        </>
      }
    >
      <div className="reauth">
        <p>{t("Sign in again to keep working. Anything you haven't saved is still open.")}</p>
        {mfaChallenge ? (
          <MfaChallengePanel challenge={mfaChallenge} ways={ways} error={error} limitMessage={limitMessage} />
        ) : (
          <ReauthCredentials email={email} form={form} />
        )}
      </div>
    </ModalShell>
  );
}

function ReauthCredentials({ email, form }: { email: string; form: SessionReauthForm }) {
  const { t } = useTranslation();
  const { ways } = form;
  const disabled = ways.blocked && ways.bridgeReady;
  const passwordField = useRef<HTMLInputElement>(null);
  // The field was disabled and has lost the focus. The next attempt starts there again.
  useFocusOnMount(passwordField, !disabled);
  return (
    <>
      <FormAlert variant="warning" message={form.limitMessage} />
      <FormAlert variant="error" message={form.error} />
      {!ways.bridgeReady && <FormAlert variant="warning" message={desktopBridgeUnavailableMessage()} />}
      <FormField label={t("Email")}>
        <input
          className="ui-input"
          type="email"
          autoComplete="username"
          readOnly
          data-skip-initial-focus
          value={email}
        />
      </FormField>
      <FormField label={t("Password")} required error={form.passwordError}>
        <PasswordField
          ref={passwordField}
          autoComplete="current-password"
          disabled={disabled}
          value={form.password}
          onChange={(event) => form.changePassword(event.target.value)}
        />
      </FormField>
      <AuthOr />
      <AuthSocialButtons ways={ways} />
    </>
  );
}
