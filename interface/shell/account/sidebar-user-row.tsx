import { resolveUpdateNoteView, useDismissedUpdateNoteKey } from "../../app/updates/update-note-view";
import { useUpdateStatus } from "../../app/updates/use-update-status";
import { useTranslation } from "../../base/i18n";
import { settingsHref } from "../../core/settings/nav";
import { useNavigateWithSettingsReturn } from "../../core/settings/use-navigate-with-settings-return";
import { Button } from "../../kit/button";
import { RdIcon } from "../../kit/rd-icon";
import { CallActiveMarker } from "../navigation/call-marker";
import { prefetchRouteChunk } from "../routes/prefetch";
import { UserMenu } from "./user-menu";
import "./user-menu.css";

/** True if an update is waiting for a restart and the user has dismissed the note. */
function usePendingRestartDot(): boolean {
  const view = resolveUpdateNoteView(useUpdateStatus().status);
  const dismissedKey = useDismissedUpdateNoteKey();
  return view?.kind === "ready" && view.key === dismissedKey;
}

export function SidebarUserRow() {
  const { t } = useTranslation();
  const openSettings = useNavigateWithSettingsReturn();
  const hasDot = usePendingRestartDot();
  const href = settingsHref(hasDot ? "about" : undefined);
  return (
    <>
      <CallActiveMarker />
      <div className="sidebar__user">
        <UserMenu />
        <Button
          variant="ghost"
          className="ui-btn--icon"
          aria-label={hasDot ? t("Settings (update ready to install)") : t("Settings")}
          onPointerEnter={() => prefetchRouteChunk(href)}
          onClick={() => openSettings(href)}
        >
          <RdIcon name="settings" size="sm" />
          {hasDot && <span className="unread-dot" />}
        </Button>
      </div>
    </>
  );
}
