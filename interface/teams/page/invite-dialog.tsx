import { useTranslation } from "../../base/i18n";
import { useTeamPage } from "../../core/teams/page-context";
import { DetailDialog } from "../../kit";
import { Panel, PLACEHOLDER_PANEL } from "./lazy-panel";

/** Mounted for those who may invite. The page loads the invitations while it is open. */
export function TeamInviteDialog({ open, onClose }: { open: boolean; onClose: () => void }) {
  const { t } = useTranslation();
  const { team } = useTeamPage();
  return (
    <DetailDialog open={open} onClose={onClose} title={t("Invite to {{name}}", { name: team.name })}>
      <Panel panel={PLACEHOLDER_PANEL} />
    </DetailDialog>
  );
}
