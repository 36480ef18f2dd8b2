import { Link, useSearchParams } from "react-router";
import { useRouteDocumentTitle } from "../../app/document-title";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { FormAlert } from "../../kit/fields/form-alert";
import { AuthCard } from "../auth-card";
import { useAuth } from "../auth-context";
import { isDeadEmailLink, resolveDeadLinkMessage } from "./dead-link";
import { useEmailVerificationActions } from "./use-email-verification-actions";
import { useVerifyEmailToken } from "./use-verify-email-token";

/** The page that the link in a verification e-mail opens. */
export default function VerifyEmailPage() {
  const { t } = useTranslation();
  const { isAuthenticated } = useAuth();
  const [query] = useSearchParams();
  const token = query.get("token") ?? "";
  const { error, errorCode, message, isSubmitting } = useVerifyEmailToken(token);
  const linkDead = isDeadEmailLink(token, errorCode);
  useRouteDocumentTitle(t("Verify email"));

  return (
    <AuthCard
      title={t("Verify email")}
      subtitle={
        isSubmitting
          ? t("Confirming your email address…")
          : t("Confirm your email address to finish setting up your account.")
      }
    >
      <FormAlert variant="error" message={linkDead ? t(resolveDeadLinkMessage(token, "verify")) : error} />
      <FormAlert variant="success" message={message} />
      {linkDead && (isAuthenticated ? <ResendVerification /> : <p>{t("Sign in to get a new verification email.")}</p>)}
      <p className="auth__foot">
        {isAuthenticated ? (
          <Link className="app-link" to="/home">
            {t("Continue to Tarnivex")}
          </Link>
        ) : (
          <Link className="app-link" to="/login">
            {t("Back to sign in")}
          </Link>
        )}
      </p>
    </AuthCard>
  );
}

function ResendVerification() {
  const { t } = useTranslation();
  const { reloadUserProfile } = useAuth();
  const { isSending, sendMessage, sendError, resendVerificationEmail } = useEmailVerificationActions(
    () => void reloadUserProfile().catch(() => {}),
  );
  return (
    <>
      <FormAlert variant="error" message={sendError} />
      <FormAlert variant="success" message={sendMessage} />
      <Button
        variant="primary"
        size="lg"
        block
        loading={isSending}
        loadingLabel={t("Sending…")}
        onClick={() => void resendVerificationEmail()}
      >
        {t("Resend verification email")}
      </Button>
    </>
  );
}
