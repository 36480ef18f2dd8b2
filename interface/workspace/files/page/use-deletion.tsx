import { msg } from "@shared/i18n/msg";
import { canDeleteTeamFileFromLibrary, type TeamFile } from "@shared/teams/files";
import type { ReactNode } from "react";
import { resolveErrorMessage } from "../../../base/error-messages";
import { useTranslation } from "../../../base/i18n";
import { ConfirmDialog } from "../../../kit/dialog/confirm-dialog";
import { useConfirmedAction } from "../../../kit/dialog/use-confirmed-action";
import { useToast } from "../../../kit/toasts/toast-provider";
import { useTeamFiles } from "../data/provider";
import { describeBulkDeletion } from "./deletion-copy";

interface Question {
  title: string;
  message: ReactNode;
  confirmLabel: string;
  /** The files that are left to delete. After an error, a second attempt continues with them. */
  waiting: Set<TeamFile>;
  onDone: () => void;
  failureMessage: string;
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
    failureMessage: (failure, question) => resolveErrorMessage(failure, question.failureMessage),
  });

  return {
    isDeleting: dialog.isLoading,
    askAboutOne(file: TeamFile) {
      const [before, after] = t("Delete {{name}} from team files? This cannot be undone.", { name: "\n" }).split("\n");
      ask({
        title: t("Delete file from library?"),
        message: (
          <>
            {before}
            <b>{file.name}</b>
            {after}
          </>
        ),
        confirmLabel: t("Delete file"),
        waiting: new Set([file]),
        onDone: () => toast.success(t("File deleted")),
        failureMessage: msg("Could not delete file"),
      });
    },
    askAboutSelected(selected: readonly TeamFile[], clearSelection: () => void) {
      const { outcome, ...copy } = describeBulkDeletion(selected);
      const waiting = new Set(selected.filter(canDeleteTeamFileFromLibrary));
      const failureMessage = msg("Could not delete files");
      ask({
        ...copy,
        waiting,
        onDone:
          waiting.size === 0
            ? () => toast.info(outcome)
            : () => {
                toast.success(outcome);
                clearSelection();
              },
        failureMessage,
        onFailure: (failure) => toast.error(resolveErrorMessage(failure, failureMessage)),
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
