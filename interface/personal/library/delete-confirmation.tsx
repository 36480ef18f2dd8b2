import { english } from "@shared/i18n/msg";
import { useState } from "react";
import { useTranslation } from "../../base/i18n";
import { ConfirmDialog } from "../../kit/dialog/confirm-dialog";

interface DeleteConfirmationProps {
  question: string;
  title: string;
  /** Called when the dialog has disappeared. */
  onEnd: (confirmed: boolean) => void;
}

/** Opens when it is mounted. */
export function DeleteConfirmation({ question, title, onEnd }: DeleteConfirmationProps) {
  const { t } = useTranslation();
  const [confirmed, setConfirmed] = useState<boolean | null>(null);
  return (
    <ConfirmDialog
      open={confirmed === null}
      title={question}
      message={english(`"${title}" will be permanently deleted. This can't be undone.`)}
      confirmLabel={t("Delete")}
      tone="danger"
      onConfirm={() => setConfirmed((answer) => answer ?? true)}
      onCancel={() => setConfirmed((answer) => answer ?? false)}
      onExited={() => onEnd(confirmed === true)}
    />
  );
}
