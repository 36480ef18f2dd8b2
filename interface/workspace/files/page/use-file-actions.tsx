import { foreignDriveHost } from "@shared/productivity/task-links";
import {
  buildTeamFileSourceHref,
  canDeleteTeamFileFromLibrary,
  canRenameTeamFileFromLibrary,
  isDriveTeamFile,
  type TeamFile,
} from "@shared/teams/files";
import { useState } from "react";
import { useNavigate } from "react-router";
import { openLinkExternally } from "../../../app/links";
import { t } from "../../../base/i18n";
import { lazyModule, useLazyModule } from "../../../base/lazy-module";
import { isPreviewableAttachment } from "../../../core/attachments/media";
import { RetainWhileClosing } from "../../../kit/dialog/retain-while-closing";
import type { ContextMenuItem } from "../../../kit/menus/context-menu-items";
import { RenameFileDialog } from "./rename-dialog";

const previewCode = lazyModule(() => import("../../../core/attachments/preview-modal"));

const fetchPreviewBytes = (url: string) => window.teamFiles.fetchBytes(url);

interface FileActions {
  onDownload: (file: TeamFile) => void;
  onDelete: (file: TeamFile) => void;
}

/** The menu of a file, and the dialogs that it opens. */
export function useFileActions({ onDownload, onDelete }: FileActions) {
  const navigate = useNavigate();
  const [previewed, setPreviewed] = useState<TeamFile | null>(null);
  const [renamed, setRenamed] = useState<TeamFile | null>(null);
  const preview = useLazyModule(previewCode, previewed !== null);

  function menuItemsOf(file: TeamFile): ContextMenuItem[] {
    const isLink = isDriveTeamFile(file);
    const foreignHost = file.origin.source === "drive" && foreignDriveHost(file.origin);
    const source = buildTeamFileSourceHref(file.teamId, file);
    const items: (ContextMenuItem | false)[] = [
      !isLink &&
        isPreviewableAttachment(file) && { id: "preview", label: t("Preview"), onSelect: () => setPreviewed(file) },
      isLink && {
        id: "open-drive",
        label: foreignHost ? t("Open {{name}}", { name: foreignHost }) : t("Open in Drive"),
        onSelect: () => void openLinkExternally(file.url),
      },
      !isLink && { id: "download", label: t("Download"), onSelect: () => onDownload(file) },
      source !== null && {
        id: "view-source",
        label: file.origin.source === "task" ? t("View in task") : t("View in channel"),
        onSelect: () => void navigate(source),
      },
      canRenameTeamFileFromLibrary(file) && { id: "rename", label: t("Rename"), onSelect: () => setRenamed(file) },
      canDeleteTeamFileFromLibrary(file) && {
        id: "delete",
        label: isLink ? t("Remove link") : t("Delete"),
        destructive: true,
        onSelect: () => onDelete(file),
      },
    ];
    return items.filter((item) => item !== false);
  }

  return {
    menuItemsOf,
    dialogs: (
      <>
        <RetainWhileClosing live={renamed !== null}>
          {renamed && <RenameFileDialog key={renamed.id} file={renamed} onClose={() => setRenamed(null)} />}
        </RetainWhileClosing>
        <RetainWhileClosing live={previewed !== null}>
          {preview && previewed && (
            <preview.MediaPreviewModal
              attachment={previewed}
              fetchPreviewBytes={fetchPreviewBytes}
              onClose={() => setPreviewed(null)}
              onDownload={() => onDownload(previewed)}
            />
          )}
        </RetainWhileClosing>
      </>
    ),
  };
}
