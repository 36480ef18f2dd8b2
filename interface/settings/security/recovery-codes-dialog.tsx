import { formatRecoveryCode } from "@shared/account/recovery-code";
import { useState } from "react";
import { copyTextToClipboard } from "../../base/clipboard";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { ModalShell } from "../../kit/dialog/modal-shell";
import { Checkbox } from "../../kit/fields/checkbox";
import { useToast } from "../../kit/toasts/toast-provider";
import type { ShownCodes } from "./use-mfa-settings";
import "./dialogs.css";

interface RecoveryCodesDialogProps extends ShownCodes {
  open: boolean;
  onClose: () => void;
  onExited: () => void;
}

export function RecoveryCodesDialog({ codes, areNew, ...dialog }: RecoveryCodesDialogProps) {
  const { t } = useTranslation();
  const { toast } = useToast();
  const [acknowledgedCodes, setAcknowledgedCodes] = useState<readonly string[] | null>(null);
  const acknowledged = acknowledgedCodes === codes;
  const [isCopying, setCopying] = useState(false);
  const shown = codes.map(formatRecoveryCode).filter(Boolean);

  async function copy() {
    setCopying(true);
    await copyTextToClipboard(shown.join("\n")).then(
      () => toast.success(t("Recovery codes copied")),
      () => toast.error(t("Could not copy recovery codes. Select them and copy manually.")),
    );
    setCopying(false);
  }

  return (
    <ModalShell
      {...dialog}
      title={areNew ? t("Save your recovery codes") : t("Recovery codes")}
      footer={
        <Button variant="primary" disabled={areNew && !acknowledged} onClick={dialog.onClose}>
          {t("Done", { context: "action" })}
        </Button>
      }
    >
      <div className="security-dialog">
        <p>
          {areNew
            ? t("Store these codes somewhere safe. Each code works once if you lose access to your factors.")
            : t("These unused codes still work once each if you lose access to your factors.")}
        </p>
        <ul className="recovery-codes">
          {shown.map((code) => (
            <li key={code}>{code}</li>
          ))}
        </ul>
        <Button disabled={shown.length === 0} loading={isCopying} onClick={() => void copy()}>
          {t("Copy codes")}
        </Button>
        {areNew && (
          <Checkbox
            label={t("I saved these codes somewhere safe")}
            checked={acknowledged}
            onChange={({ target }) => setAcknowledgedCodes(target.checked ? codes : null)}
          />
        )}
      </div>
    </ModalShell>
  );
}
