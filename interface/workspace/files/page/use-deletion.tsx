import { canDeleteTeamFileFromLibrary, type TeamFile } from "@shared/teams/files";
import type { ReactNode } from "react";
import { resolveErrorMessage } from "../../../base/error-messages";
import { useTranslation } from "../../../base/i18n";
import { ConfirmDialog, useConfirmedAction, useToast } from "../../../kit";
import { useTeamFiles } from "../data/provider";
import { describeBulkDeletion } from "./deletion-copy";

interface Question {
  title: string;
  message: ReactNode;
  confirmLabel: string;
  /** The files that are left to delete. After an error, a second attempt continues with them. */
  waiting: Set<TeamFile>;
  onDone: () => void;
  onFailure?: (failure: unknown) => void;
}

/** Asks before files are deleted. The dialog keeps its text while the files disappear. */
export function useFileDeletion() {
  const { t } = useTranslation();
  const { toast } = useToast();
  const { deleteFile } = useTeamFiles();
  const { ask, subject, dialog } = useConfirmedAction<Question>({
    async run({ waiting, onDone, onFailure }) {
      try {
        for (const file of waiting) {
          await deleteFile(file);
          waiting.delete(file);
        }
      } catch (failure) {
        onFailure?.(failure);
        throw failure;
      }
      onDone();
    },
    failureMessage: "Could not delete file",
  });

  return {
    isDeleting: dialog.isLoading,
    askAboutOne: (file: TeamFile) =>
      ask({
        title: t("Delete file from library?"),
        message: (
          <>
            Delete <b>{file.name}</b> from team files? This cannot be undone.
          </>
        ),
        confirmLabel: t("Delete file"),
        waiting: new Set([file]),
        onDone: () => toast.success(t("File deleted")),
      }),
    askAboutSelected(selected: readonly TeamFile[], clearSelection: () => void) {
      const { outcome, ...copy } = describeBulkDeletion(selected);
      const waiting = new Set(selected.filter(canDeleteTeamFileFromLibrary));
      const tell = waiting.size > 0 ? toast.success : toast.info;
      ask({
        ...copy,
        waiting,
        onDone() {
          tell(outcome);
          clearSelection();
        },
        onFailure: (failure) => toast.error(resolveErrorMessage(failure, "Could not delete files")),
      });
    },
    deletionDialog: (
      <ConfirmDialog
        {...dialog}
        tone="danger"
        title={subject?.title}
        message={subject?.message}
        confirmLabel={subject?.confirmLabel}
      />
    ),
  };
}
