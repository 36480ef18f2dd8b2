import type { AccountWarning } from "@shared/support/account-warnings";
import { useState } from "react";
import { Link } from "react-router";
import { resolveSupportHref } from "../../../app/support-links";
import { useAuth } from "../../../auth/auth-context";
import { resolveErrorMessage } from "../../../base/error-messages";
import { useTranslation } from "../../../base/i18n";
import { Button } from "../../../kit/button";
import { ModalShell } from "../../../kit/dialog/modal-shell";
import { useExitGuard } from "../../../kit/dialog/unsaved-changes";
import { Checkbox } from "../../../kit/fields/checkbox";
import { useToast } from "../../../kit/toasts/toast-provider";
import { useAccountWarning } from "./provider";
import "./dialog.css";

export function WarningDialog({ warning }: { warning: AccountWarning }) {
  const { t } = useTranslation();
  const { accountToast } = useToast();
  const { logout } = useAuth();
  const confirmExit = useExitGuard();
  const { acknowledging, acknowledgePendingWarning } = useAccountWarning();
  const [understood, setUnderstood] = useState(false);
  const [signingOut, setSigningOut] = useState(false);

  const signOut = async () => {
    setSigningOut(true);
    await logout().catch((failure) =>
      accountToast.error(resolveErrorMessage(failure, "Couldn't sign out. Try again.")),
    );
    setSigningOut(false);
  };
  return (
    <ModalShell
      open
      dismissible={false}
      onClose={() => {}}
      title={t("Account warning")}
      footer={
        <>
          <Button disabled={acknowledging} loading={signingOut} onClick={() => confirmExit(signOut)}>
            {t("Sign out")}
          </Button>
          <Button
            variant="primary"
            disabled={!understood || signingOut}
            loading={acknowledging}
            onClick={() => void acknowledgePendingWarning()}
          >
            {t("Acknowledge")}
          </Button>
        </>
      }
    >
      <div className="account-warning">
        <p>
          {t(
            "A moderator reviewed your account. Read the message below and acknowledge to continue, or sign out if you do not agree.",
          )}
        </p>
        <figure className="account-warning__reason">
          <figcaption>{t("Reason")}</figcaption>
          <p className="written">{warning.reason}</p>
        </figure>
        <Checkbox
          label={t("I have read and understand this warning")}
          checked={understood}
          onChange={(event) => setUnderstood(event.target.checked)}
        />
        <p>
          <Link className="app-link" to={resolveSupportHref({ category: "account", create: true })}>
            {t("Contact support")}
          </Link>{" "}
          {t("if you believe this warning was sent in error.")}
        </p>
      </div>
    </ModalShell>
  );
}
