import { TASK_DRIVE_LINK_MAX } from "@shared/common/limits";
import type { DriveLinkKind } from "@shared/productivity/task-links";
import { useState } from "react";
import { useTranslation } from "../../../base/i18n";
import {
  type ReportCloudLinkProgress,
  runCloudLinkFileWithAnimatedProgress,
} from "../../../integrations/cloud/link-progress";
import { CloudPickers } from "../../../integrations/cloud/picker/pickers";
import type { CloudPick } from "../../../integrations/cloud/picker/use-model";
import { CLOUD_PROVIDER_IDS, getCloudProvider } from "../../../integrations/cloud/providers";
import { Button } from "../../../kit/button";
import { ContextMenu } from "../../../kit/menus/context-menu";
import { useContextMenu } from "../../../kit/menus/use-context-menu";
import { RdIcon } from "../../../kit/rd-icon";
import { useTaskStoreActions } from "../../store/context";
import { useTaskPanel } from "../panel-context";

interface Picking {
  provider: DriveLinkKind;
  taskId: string;
  /**
   * The number of files that could be linked when the picker opened. It stays the same after an error, because the
   * files that were already linked are still selected.
   */
  room: number;
}

export function LinkDriveFilesButton({ teamId }: { teamId: string }) {
  const { t } = useTranslation();
  const { task } = useTaskPanel();
  const store = useTaskStoreActions();
  const menu = useContextMenu();
  const [picking, setPicking] = useState<Picking | null>(null);

  const items = CLOUD_PROVIDER_IDS.map((provider) => {
    const { label, Icon } = getCloudProvider(provider);
    const room = Math.max(0, TASK_DRIVE_LINK_MAX - task.driveLinks.length);
    return {
      id: provider,
      label,
      icon: <Icon size={16} />,
      onSelect: () => setPicking({ provider, taskId: task.id, room }),
    };
  });

  async function linkInOrder(
    provider: DriveLinkKind,
    { files, connectionId }: CloudPick,
    onProgress: ReportCloudLinkProgress,
  ) {
    if (!picking) {
      return;
    }
    const { taskId } = picking;
    for (const [index, file] of files.entries()) {
      const held = store.getTask(taskId)?.driveLinks ?? [];
      if (!held.some(({ kind, externalId }) => kind === provider && externalId === file.externalId)) {
        await runCloudLinkFileWithAnimatedProgress(file.name, index + 1, files.length, onProgress, () =>
          store.linkDriveFile(taskId, provider, file, connectionId),
        );
      }
    }
  }

  return (
    <>
      <Button
        variant="ghost"
        size="sm"
        aria-haspopup="menu"
        aria-expanded={menu.state.open}
        onClick={(event) => menu.openAt(event, items)}
      >
        <RdIcon name="link" size="sm" />
        {t("Link file")}
      </Button>
      <ContextMenu {...menu.state} onClose={menu.close} returnFocusRef={menu.returnFocusRef} />
      <CloudPickers
        picking={picking?.provider ?? null}
        preload={menu.state.open}
        teamId={teamId}
        action="attach"
        maxSelect={picking?.room}
        onClose={() => setPicking(null)}
        onSelect={linkInOrder}
      />
    </>
  );
}
