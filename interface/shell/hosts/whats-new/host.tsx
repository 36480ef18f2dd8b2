import { useEffect } from "react";
import { CHANGELOG_RELEASES } from "../../../app/whats-new/releases";
import { useWhatsNew } from "../../../app/whats-new/store";
import { useTranslation } from "../../../base/i18n";
import { lazyModule, useLazyModule } from "../../../base/lazy-module";
import { Button } from "../../../kit/button";
import { RetainWhileClosing } from "../../../kit/dialog/retain-while-closing";
import { SidebarNoteShell } from "../../../kit/sidebar-note";

const dialogCode = lazyModule(() => import("./dialog"));

export function WhatsNewHost() {
  const { unseen, dialogOpen, openDialog, closeDialog } = useWhatsNew();
  const code = useLazyModule(dialogCode, dialogOpen);
  const hasMajor = unseen?.hasMajor;
  // Runs once, because opening the notes marks them as seen.
  useEffect(() => {
    if (hasMajor) {
      openDialog();
    }
  }, [hasMajor, openDialog]);
  return (
    <RetainWhileClosing live={dialogOpen}>
      {code && <code.WhatsNewDialog open onClose={closeDialog} releases={CHANGELOG_RELEASES} />}
    </RetainWhileClosing>
  );
}

export function WhatsNewSidebarNote() {
  const { t } = useTranslation();
  const { current, hasUnseen, openDialog, markSeen } = useWhatsNew();
  return (
    hasUnseen && (
      <SidebarNoteShell
        icon="checkcircle"
        title={t("Updated to Tarnivex {{current}}", { current })}
        dismissLabel={t("Dismiss", { context: "message" })}
        onDismiss={markSeen}
      >
        <Button size="sm" onClick={openDialog}>
          {t("See what's new")}
        </Button>
      </SidebarNoteShell>
    )
  );
}
