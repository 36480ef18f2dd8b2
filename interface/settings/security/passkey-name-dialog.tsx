import { useState } from "react";
import { defaultPasskeyNameForPlatform } from "../../auth/second-factor/passkey-labels";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { ModalShell } from "../../kit/dialog/modal-shell";
import { FormField } from "../../kit/fields/form-field";
import "./dialogs.css";

const PASSKEY_NAME_MAX = 60;

interface PasskeyNameDialogProps {
  open: boolean;
  onClose: () => void;
  /** Called after the dialog has closed, because the system then shows its own. */
  onSubmit: (name: string) => void;
}

export function PasskeyNameDialog({ open, onClose, onSubmit }: PasskeyNameDialogProps) {
  const { t } = useTranslation();
  const [name, setName] = useState("");
  const defaultName = defaultPasskeyNameForPlatform(window.app.platform);
  function close() {
    setName("");
    onClose();
  }
  return (
    <ModalShell
      open={open}
      title={t("Add a passkey")}
      onClose={close}
      onSubmit={() => {
        close();
        onSubmit(name.trim() || defaultName);
      }}
      footer={
        <>
          <Button variant="ghost" onClick={close}>
            {t("Cancel")}
          </Button>
          <Button type="submit" variant="primary">
            {t("Continue")}
          </Button>
        </>
      }
    >
      <div className="security-dialog">
        <p>{t("Give this passkey a name so you can tell it apart later. You can skip this.")}</p>
        <FormField label={t("Name (optional)")}>
          <input
            className="ui-input"
            placeholder={defaultName}
            maxLength={PASSKEY_NAME_MAX}
            autoComplete="off"
            value={name}
            onChange={({ target }) => setName(target.value)}
          />
        </FormField>
      </div>
    </ModalShell>
  );
}
