import { useEffect } from "react";
import { Link } from "react-router";
import { useRouteDocumentTitle } from "../../app/document-title";
import { AuthCard } from "../../auth/auth-card";
import { useAuth } from "../../auth/auth-context";
import { useTranslation } from "../../base/i18n";
import { clearPendingInviteCode } from "../../teams/joining/pending-code";

/** Stands where an invitation's link leads, signed in or not, until its own page is built. */
export default function InvitePlaceholderPage() {
  const { t } = useTranslation();
  const { isAuthenticated } = useAuth();
  useRouteDocumentTitle(t("Team invite"));
  // With a code still waiting, the signed-in window would lead straight back here.
  useEffect(clearPendingInviteCode, []);
  return (
    <AuthCard
      title={t("Team invite")}
      subtitle={t("This version of Tarnivex can't open invitations yet. Yours hasn't been accepted or declined.")}
    >
      <p className="auth__foot">
        <Link className="app-link" to={isAuthenticated ? "/home" : "/login"} replace>
          {isAuthenticated ? t("Continue to Tarnivex") : t("Back to sign in")}
        </Link>
      </p>
    </AuthCard>
  );
}
