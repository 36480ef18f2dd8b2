import { useAuth } from "../../auth/auth-context";
import { useTranslation } from "../../base/i18n";
import { accessState, buildProjectAccessPatch } from "../../core/projects/access";
import { ShareAccessList } from "../../core/teams/sharing/share-access-list";
import { Button } from "../../kit/button";
import { AnchoredDialogPopover } from "../../kit/floating/anchored-dialog-popover";
import { RdIcon } from "../../kit/rd-icon";
import { useProjectScreen } from "./context";

export function ProjectShareMenu() {
  const { t } = useTranslation();
  const { project, members, caps, patch } = useProjectScreen();
  const userId = useAuth().user?.id;
  const readOnly = !caps.canShare || caps.readOnly;
  return (
    <AnchoredDialogPopover
      heading={t("Who can see this project")}
      align="end"
      panelWidth={360}
      renderTrigger={({ ref, toggle, triggerProps }) => (
        <Button ref={ref} {...triggerProps} className="project-share" onClick={toggle}>
          <RdIcon name="users" size="sm" />
          {readOnly ? t("View access") : t("Share")}
        </Button>
      )}
    >
      <ShareAccessList
        value={accessState(project)}
        members={members}
        currentUserId={userId}
        ownerUserId={project.userId}
        supportsEditors
        subject={t("project")}
        disabled={readOnly}
        onChange={(access) => patch(buildProjectAccessPatch(access))}
      />
    </AnchoredDialogPopover>
  );
}
