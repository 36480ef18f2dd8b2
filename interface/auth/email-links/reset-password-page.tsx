import { Link, useSearchParams } from "react-router";
import { useRouteDocumentTitle } from "../../app/document-title";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { ButtonLink } from "../../kit/button-link";
import { FormAlert } from "../../kit/fields/form-alert";
import { FormField } from "../../kit/fields/form-field";
import { PasswordField } from "../../kit/fields/password-field";
import { AuthCard } from "../auth-card";
import { AuthPasswordRules } from "../password-rules";
import { resolveDeadLinkMessage } from "./dead-link";
import { useResetPasswordForm } from "./use-reset-password-form";

/** The page that the link in a password e-mail opens. */
export default function ResetPasswordPage() {
  const [query] = useSearchParams();
  const token = query.get("token") ?? "";
  // A `key`, because a newer link may open while the page is shown. It must not show the old link's error.
  return <ResetPassword key={token} token={token} />;
}

function ResetPassword({ token }: { token: string }) {
  const { t } = useTranslation();
  const form = useResetPasswordForm(token);
  useRouteDocumentTitle(t("Set new password"));

  return (
    <AuthCard title={t("Set new password")} subtitle={t("Enter a new password for your account.")}>
      {form.linkDead ? (
        <>
          <FormAlert variant="error" message={t(resolveDeadLinkMessage(token, "reset"))} />
          <ButtonLink variant="primary" className="ui-btn--lg ui-btn--block" to="/forgot-password">
            {t("Request a new link")}
          </ButtonLink>
        </>
      ) : (
        <>
          <FormAlert variant="error" message={form.error} />
          <form className="auth__form" noValidate onSubmit={form.handleSubmit}>
            <FormField label={t("New password")} required error={form.passwordError ?? undefined}>
              <PasswordField
                autoFocus
                className="ui-input--lg"
                name="password"
                autoComplete="new-password"
                required
                value={form.password}
                onChange={(event) => form.handlePasswordChange(event.target.value)}
              />
            </FormField>
            <AuthPasswordRules password={form.password} />
            <Button
              type="submit"
              variant="primary"
              size="lg"
              block
              loading={form.isSubmitting}
              loadingLabel={t("Updating…")}
            >
              {t("Update password →")}
            </Button>
          </form>
        </>
      )}
      <p className="auth__foot">
        <Link className="app-link" to="/login">
          {t("Back to sign in")}
        </Link>
      </p>
    </AuthCard>
  );
}
