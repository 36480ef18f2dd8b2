import { canRequestEmailChange, shouldPromptEmailVerification } from "@shared/account/email-verification";
import type { UserProfile } from "@shared/account/profile";
import { resolveRequestEmailChangeErrorMessage } from "@shared/errors/account-mail-wording";
import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { msg } from "@shared/i18n/msg";
import { useState } from "react";
import { useEmailVerificationActions } from "../../auth/email-links/use-email-verification-actions";
import { resolveRateLimitMessage } from "../../auth/wait-message";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { ConfirmDialog } from "../../kit/dialog/confirm-dialog";
import { SettingsRow } from "../../kit/settings-rows";
import { useWrite } from "../../kit/use-write";
import "./email-row.css";

interface ProfileEmailRowProps {
  user: UserProfile;
  /** Also false until the sign-in methods are loaded. The row has no actions then. */
  hasPassword: boolean;
  /** Called if the address turns out to be verified. */
  onVerified: () => void;
}

export function ProfileEmailRow({ user, hasPassword, onVerified }: ProfileEmailRowProps) {
  const { t } = useTranslation();
  const verification = useEmailVerificationActions(onVerified);
  const change = useEmailChangeActions();
  const [isAsking, setAsking] = useState(false);
  const error = change.error ?? verification.sendError;
  const feedback = error ?? verification.sendMessage;
  return (
    <SettingsRow
      title={t("Email")}
      description={
        <>
          <span className="email-row__address">{user.email}</span>
          {!user.emailVerifiedAt && (
            <>
              {" · "}
              <span className="email-row__unverified">{t("Not verified")}</span>
            </>
          )}
          {feedback && (
            <span className="email-row__feedback" role={error ? "alert" : "status"}>
              {feedback}
            </span>
          )}
        </>
      }
    >
      {shouldPromptEmailVerification(user, hasPassword) && (
        <Button loading={verification.isSending} onClick={() => void verification.resendVerificationEmail()}>
          {t("Resend link")}
        </Button>
      )}
      {canRequestEmailChange(user, hasPassword) && (
        <Button loading={change.isSending} onClick={() => setAsking(true)}>
          {t("Change")}
        </Button>
      )}
      <ConfirmDialog
        open={isAsking}
        title={t("Change your email?")}
        message={t("We'll email {{email}} to approve the change. Open the link there to pick your new address.", {
          email: user.email,
        })}
        confirmLabel={t("Send email")}
        confirmDisabled={change.isSending}
        onCancel={() => setAsking(false)}
        onConfirm={() => {
          setAsking(false);
          void change.requestEmailChange();
        }}
      />
    </SettingsRow>
  );
}

/** Only starts the change. The user enters the new address on the page that the e-mail links to. */
function useEmailChangeActions() {
  const { t } = useTranslation();
  const { run, error } = useWrite();
  const [isSending, setSending] = useState(false);
  return {
    isSending,
    error,
    async requestEmailChange() {
      setSending(true);
      await run(() => window.auth.requestEmailChange(), {
        done: msg("Check your current email"),
        failed(failure) {
          const refusal = normalizeAuthIpcError(failure);
          return resolveRateLimitMessage(refusal) ?? t(resolveRequestEmailChangeErrorMessage(refusal));
        },
      });
      setSending(false);
    },
  };
}
