import { english } from "@shared/i18n/msg";
import { useId, useRef, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { useFocusOnMount } from "../../base/use-focus-on-mount";
import { Button } from "../../kit/button";
import { ModalShell } from "../../kit/dialog/modal-shell";
import { FormField } from "../../kit/fields/form-field";
import { OtpCodeField } from "../../kit/fields/otp-code-field";
import { PasswordField } from "../../kit/fields/password-field";
import { type AccountKind, buildProof, type Proof, resolveProofAsked, STEP_UP_USES, type StepUp } from "./step-up";
import "./dialogs.css";

interface MfaReauthDialogProps {
  open: boolean;
  use: StepUp["use"];
  account: AccountKind;
  isBusy: boolean;
  onClose: () => void;
  onExited: () => void;
  onSubmit: (proof: Proof) => void;
}

/** Asks the user to confirm their identity. After an error, the input stays. */
export function MfaReauthDialog({ use, account, isBusy, onSubmit, ...dialog }: MfaReauthDialogProps) {
  const { t } = useTranslation();
  const codeId = useId();
  const { title, lead, submitLabel, tone } = STEP_UP_USES[use];
  const asked = resolveProofAsked(use, account);
  const blank = { password: "", code: "", usesRecovery: asked.code === "recovery-first", isAtCode: !asked.password };
  const [fields, setFields] = useState(blank);
  const [wasOpen, setWasOpen] = useState(dialog.open);
  if (dialog.open !== wasOpen) {
    setWasOpen(dialog.open);
    setFields(dialog.open ? blank : { ...fields, password: "", code: "" });
  }
  const { password, code, usesRecovery, isAtCode } = fields;
  const set = (change: Partial<typeof fields>) => setFields((current) => ({ ...current, ...change }));

  // The field loses the focus while it is disabled. It gets it back after an error.
  const recoveryInput = useRef<HTMLInputElement>(null);
  useFocusOnMount(recoveryInput, usesRecovery && isAtCode && !isBusy);

  function submit(sentCode: string) {
    if (dialog.open && !(asked.password && password === "")) {
      set({ isAtCode: true });
      onSubmit(buildProof(asked, { password, code: sentCode }));
    }
  }

  return (
    <ModalShell
      {...dialog}
      title={t(title)}
      onSubmit={() => submit(code)}
      footer={
        <>
          <Button variant="ghost" disabled={isBusy} onClick={dialog.onClose}>
            {t("Cancel")}
          </Button>
          <Button type="submit" variant={tone} loading={isBusy}>
            {t(submitLabel)}
          </Button>
        </>
      }
    >
      <div className="security-dialog">
        <p>{lead(account)}</p>
        {asked.password && (
          <FormField label={t("Current password")}>
            <PasswordField
              required
              autoComplete="current-password"
              value={password}
              onChange={({ target }) => set({ password: target.value })}
            />
          </FormField>
        )}
        {asked.code && usesRecovery && (
          <FormField label={t("Recovery code")} required>
            <input
              ref={recoveryInput}
              className="ui-input"
              placeholder={english("ABCD-EFGH")}
              autoComplete="off"
              spellCheck={false}
              required
              disabled={isBusy}
              value={code}
              onChange={({ target }) => set({ code: target.value })}
            />
          </FormField>
        )}
        {asked.code && !usesRecovery && (
          <OtpCodeField
            id={codeId}
            label={t("Authenticator code")}
            value={code}
            disabled={isBusy}
            focusOnMount={isAtCode}
            onChange={(typed) => set({ code: typed })}
            onComplete={submit}
          />
        )}
        {asked.code && asked.code !== "authenticator" && (
          <Button
            variant="ghost"
            size="sm"
            className="security-dialog__switch"
            disabled={isBusy}
            onClick={() => set({ usesRecovery: !usesRecovery, code: "", isAtCode: true })}
          >
            {usesRecovery ? t("Use an authenticator code instead") : t("Use a recovery code instead")}
          </Button>
        )}
      </div>
    </ModalShell>
  );
}
