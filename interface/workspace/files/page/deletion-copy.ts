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
          attached === 1
            ? t("1 selected file must be removed from its task or message.")
            : t("{{count}} selected files must be removed from their task or message.", { count: attached }),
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
  const { length: count } = deletable;
  const question = count === 1 ? askAboutOne(first) : askAboutSeveral(deletable);
  const deleted = count === 1 ? t("File deleted") : t("{{count}} files deleted", { count });
  const updated = count === 1 ? t("Updated 1 file.") : t("Updated {{count}} files.", { count });
  return {
    ...question,
    message: [question.message, ...kept].join(" "),
    outcome: kept.length > 0 ? [updated, ...kept].join(" ") : deleted,
  };
}

const askAboutOne = (file: TeamFile) =>
  isDriveTeamFile(file)
    ? {
        title: t("Remove cloud link?"),
        message: t("Remove {{name}} from team files? The file stays in your cloud storage.", { name: file.name }),
        confirmLabel: t("Remove link"),
      }
    : {
        title: t("Delete file from library?"),
        message: t("Delete {{name}} from team files? This cannot be undone.", { name: file.name }),
        confirmLabel: t("Delete file"),
      };

function askAboutSeveral(deletable: Files) {
  const links = deletable.filter(isDriveTeamFile).length;
  const uploads = deletable.length - links;
  if (uploads === 0) {
    return {
      title: t("Remove selected links?"),
      message: t("Remove {{count}} cloud links from team files? Files stay in your cloud storage.", { count: links }),
      confirmLabel: t("Remove links"),
    };
  }
  if (links === 0) {
    return {
      title: t("Delete selected files?"),
      message: t("Delete {{count}} files from team files? This cannot be undone.", { count: uploads }),
      confirmLabel: t("Delete files"),
    };
  }
  return {
    title: t("Remove selected files?"),
    message: t("Remove {{links}} and delete {{files}} from team files? This cannot be undone for uploads.", {
      links: links === 1 ? t("1 cloud link") : t("{{count}} cloud links", { count: links }),
      files: uploads === 1 ? t("1 uploaded file") : t("{{count}} uploaded files", { count: uploads }),
    }),
    confirmLabel: t("Remove selected"),
  };
}
