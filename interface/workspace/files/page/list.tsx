import { canDeleteTeamFileFromLibrary, type TeamFile } from "@shared/teams/files";
import type { ReactNode } from "react";
import { useTranslation } from "../../../base/i18n";
import { type BulkAction, BulkActionBar } from "../../../kit/rows/bulk-action-bar";
import { entityCardBulkSelectionProps, useListSelection } from "../../../kit/rows/selection";
import { bulkDeletionLabel } from "./deletion-copy";
import { TeamFileRow } from "./file-row";
import { useFileDeletion } from "./use-deletion";
import { isDownloadable, useFileDownloads } from "./use-downloads";
import { useFileActions } from "./use-file-actions";

interface TeamFilesListProps {
  files: readonly TeamFile[];
  /** Shown if there are no files. The list stays mounted, because the confirmation may still be closing. */
  children: ReactNode;
}

/** The files with actions for one or several of them. */
export function TeamFilesList({ files, children }: TeamFilesListProps) {
  const { t } = useTranslation();
  const selection = useListSelection({ orderedIds: files.map(({ id }) => id) });
  const selected = files.filter(({ id }) => selection.isSelected(id));
  const { isDownloading, download } = useFileDownloads();
  const { isDeleting, askAboutOne, askAboutSelected, deletionDialog } = useFileDeletion();
  const { menuItemsOf, dialogs } = useFileActions({
    onDownload: (file) => void download([file]),
    onDelete: askAboutOne,
  });

  async function downloadSelected(targets: readonly TeamFile[]) {
    if (await download(targets)) {
      selection.deselect(selection.selectedIds);
    }
  }

  const loading = isDownloading || isDeleting;
  const downloadable = selected.filter(isDownloadable);
  const actions: BulkAction[] = [
    {
      id: "delete",
      label: bulkDeletionLabel(selected.filter(canDeleteTeamFileFromLibrary)),
      tone: "destructive",
      loading,
      onClick: () => askAboutSelected(selected, selection.clear),
    },
  ];
  if (downloadable.length > 0) {
    actions.unshift({
      id: "download",
      label: downloadable.length === 1 ? t("Download") : `${t("Download")} (${downloadable.length})`,
      loading,
      loadingLabel: t("Downloading…"),
      onClick: () => void downloadSelected(downloadable),
    });
  }

  return (
    <>
      <BulkActionBar count={selected.length} actions={actions} onClear={selection.clear} />
      {files.length === 0 && children}
      <ul>
        {files.map((file) => (
          <TeamFileRow
            key={file.id}
            file={file}
            menuItems={menuItemsOf(file)}
            {...entityCardBulkSelectionProps(file.id, selection)}
          />
        ))}
      </ul>
      {deletionDialog}
      {dialogs}
    </>
  );
}
