import { msg } from "@shared/i18n/msg";
import { useState } from "react";
import { useAuth } from "../../auth/auth-context";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { ModalShell } from "../../kit/dialog/modal-shell";
import { FormAlert } from "../../kit/fields/form-alert";
import { FormField } from "../../kit/fields/form-field";
import { PasswordField } from "../../kit/fields/password-field";
import { useWrite } from "../../kit/use-write";
import "./dialogs.css";

/** Sends an e-mail. The user enters the new password on the page that it links to. */
export function ChangePasswordDialog({ open, onClose }: { open: boolean; onClose: () => void }) {
  const { t } = useTranslation();
  const { user } = useAuth();
  const [currentPassword, setCurrentPassword] = useState("");
  const { run, error, dismissError } = useWrite(open);
  const [sent, setSent] = useState(false);
  const [isSubmitting, setSubmitting] = useState(false);
  /** Keeps the second step visible while the dialog fades out after "Done". */
  const [fadesAsSent, setFadesAsSent] = useState(false);

  function close() {
    setFadesAsSent(sent);
    setCurrentPassword("");
    setSent(false);
    onClose();
  }

  async function send() {
    setSubmitting(true);
    await run(() => window.auth.requestPasswordChange({ currentPassword }), {
      failed: msg("Failed to send the email."),
      onDone() {
        setCurrentPassword("");
        setSent(true);
      },
    });
    setSubmitting(false);
  }

  const frame = { open, title: t("Change password"), onClose: close };
  if (open ? sent : fadesAsSent) {
    const done = (
      <Button key="done" type="submit" variant="primary" autoFocus>
        {t("Done", { context: "action" })}
      </Button>
    );
    return (
      <ModalShell {...frame} onSubmit={close} footer={done}>
        <p role="status">
          {t("We sent a link to")} <b>{user?.email || t("your email")}</b>.{" "}
          {t("Open it to choose a new password. The link expires soon.")}
        </p>
      </ModalShell>
    );
  }
  return (
    <ModalShell
      {...frame}
      onSubmit={() => isSubmitting || void send()}
      footer={
        <>
          <Button variant="ghost" onClick={close}>
            {t("Cancel")}
          </Button>
          <Button type="submit" variant="primary" loading={isSubmitting} disabled={currentPassword === ""}>
            {t("Send email")}
          </Button>
        </>
      }
    >
      <div className="security-dialog">
        <p>{t("Enter your current password and we'll email you a link to set a new one.")}</p>
        <FormField label={t("Current password")}>
          <PasswordField
            required
            autoComplete="current-password"
            value={currentPassword}
            onChange={({ target }) => {
              setCurrentPassword(target.value);
              dismissError();
            }}
          />
        </FormField>
        <FormAlert variant="error" message={error} />
      </div>
    </ModalShell>
  );
}
