import { useState } from "react";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { RetainWhileClosing } from "../../kit/dialog/retain-while-closing";
import { RdIcon } from "../../kit/rd-icon";
import { JoinWithInviteCodeDialog } from "./join-dialog";
import "./join-trigger.css";

/** "field" looks like an input, for use in a page's bar. */
export function JoinWithInviteCodeTrigger({ layout = "button" }: { layout?: "button" | "field" }) {
  const { t } = useTranslation();
  const [dialog, setDialog] = useState({ open: false, opening: 0 });
  const show = () => setDialog({ open: true, opening: dialog.opening + 1 });
  const close = () => setDialog((shown) => ({ ...shown, open: false }));
  return (
    <>
      {layout === "field" ? (
        <button type="button" className="ui-input join-trigger" aria-haspopup="dialog" onClick={show}>
          <RdIcon name="key" size="sm" />
          <span>{t("Invite code")}</span>
        </button>
      ) : (
        <Button aria-haspopup="dialog" onClick={show}>
          <RdIcon name="key" size="sm" />
          {t("Join with code")}
        </Button>
      )}
      <RetainWhileClosing live={dialog.open}>
        <JoinWithInviteCodeDialog key={dialog.opening} open onClose={close} />
      </RetainWhileClosing>
    </>
  );
}
