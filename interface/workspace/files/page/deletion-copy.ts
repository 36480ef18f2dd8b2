import { counted } from "@shared/common/counted";
import { canDeleteTeamFileFromLibrary, isDriveTeamFile, type TeamFile } from "@shared/teams/files";
import { t } from "../../../base/i18n";

type Files = readonly TeamFile[];

export const bulkDeletionLabel = (deletable: Files): string => {
  if (deletable.length === 0 || !deletable.every(isDriveTeamFile)) {
    return t("Delete");
  }
  return deletable.length === 1 ? t("Remove link") : t("Remove links");
};

/** Says why some of the selected files won't be deleted. */
function describeKept(selected: Files): string[] {
  const kept = selected.filter((file) => !canDeleteTeamFileFromLibrary(file));
  const attached = kept.filter(({ origin }) => origin.source === "task" || origin.source === "message").length;
  const forbidden = kept.length - attached;
  return [
    ...(attached > 0
      ? [
          `${counted(attached, "selected file")} must be removed from ${attached === 1 ? "its" : "their"} task or message.`,
        ]
      : []),
    ...(forbidden > 0 ? [t("You can't delete {{count}} of the selected files.", { count: forbidden })] : []),
  ];
}

/** The texts of the confirmation and the result when several files are deleted. */
export function describeBulkDeletion(selected: Files) {
  const deletable = selected.filter(canDeleteTeamFileFromLibrary);
  const kept = describeKept(selected);
  const [first] = deletable;
  if (!first) {
    const areAllAttached = selected.every(({ origin }) => origin.source === "task" || origin.source === "message");
    const message = areAllAttached
      ? t("Selected files must be removed from their task or message first.")
      : kept.join(" ");
    return { title: t("Nothing to delete"), message, confirmLabel: t("Delete"), outcome: message };
  }
  const question = deletable.length === 1 ? askAboutOne(first) : askAboutSeveral(deletable);
  const deleted = deletable.length === 1 ? t("File deleted") : `${deletable.length} files deleted`;
  return {
    ...question,
    message: [question.message, ...kept].join(" "),
    outcome: kept.length > 0 ? [`Updated ${counted(deletable.length, "file")}.`, ...kept].join(" ") : deleted,
  };
}

const askAboutOne = (file: TeamFile) =>
  isDriveTeamFile(file)
    ? {
        title: t("Remove cloud link?"),
        message: `Remove ${file.name} from team files? The file stays in your cloud storage.`,
        confirmLabel: t("Remove link"),
      }
    : {
        title: t("Delete file from library?"),
        message: `Delete ${file.name} from team files? This cannot be undone.`,
        confirmLabel: t("Delete file"),
      };

function askAboutSeveral(deletable: Files) {
  const links = deletable.filter(isDriveTeamFile).length;
  const uploads = deletable.length - links;
  if (uploads === 0) {
    return {
      title: t("Remove selected links?"),
      message: `Remove ${counted(links, "cloud link")} from team files? Files stay in your cloud storage.`,
      confirmLabel: t("Remove links"),
    };
  }
  if (links === 0) {
    return {
      title: t("Delete selected files?"),
      message: `Delete ${counted(uploads, "file")} from team files? This cannot be undone.`,
      confirmLabel: t("Delete files"),
    };
  }
  return {
    title: t("Remove selected files?"),
    message: `Remove ${counted(links, "cloud link")} and delete ${counted(uploads, "uploaded file")} from team files? This cannot be undone for uploads.`,
    confirmLabel: t("Remove selected"),
  };
}
