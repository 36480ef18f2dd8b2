import { useState } from "react";
import { useTranslation } from "../../base/i18n";
import { ConfirmDialog } from "../../kit";

interface DeleteConfirmationProps {
  question: string;
  title: string;
  /** When the dialog has left the screen. */
  onEnd: (confirmed: boolean) => void;
}

/** Open from the moment it is drawn. */
export function DeleteConfirmation({ question, title, onEnd }: DeleteConfirmationProps) {
  const { t } = useTranslation();
  const [confirmed, setConfirmed] = useState<boolean | null>(null);
  return (
    <ConfirmDialog
      open={confirmed === null}
      title={question}
      message={`"${title}" will be permanently deleted. This can't be undone.`}
      confirmLabel={t("Delete")}
      tone="danger"
      onConfirm={() => setConfirmed((answer) => answer ?? true)}
      onCancel={() => setConfirmed((answer) => answer ?? false)}
      onExited={() => onEnd(confirmed === true)}
    />
  );
}
