/*
 * Connects the archive's data actions with the selection, the confirmation dialogs and the toasts
 * of the page. A restore runs at once, while deletions and the purge of expired entries go through
 * a confirmed action first. All three end in the archive's own functions, which reload the list
 * before they settle, so the toasts come after the list is up to date.
 */
import { msg } from "@shared/i18n/msg";
import { useState } from "react";
import { resolveErrorMessage } from "../base/error-messages";
import { useTranslation } from "../base/i18n";
import { useConfirmedAction } from "../kit/dialog/use-confirmed-action";
import { useListSelection } from "../kit/rows/selection";
import { useToast } from "../kit/toasts/toast-provider";
import { type ArchiveEntry, archiveEntryKey } from "./entries";
import type { Archive } from "./use-archive-entries";
import { describeTargets } from "./wording";

const DELETE_FAILED = msg("Could not delete. Try again.");

export type ArchivePageActions = ReturnType<typeof useArchivePageActions>;

export function useArchivePageActions(archive: Archive, visible: readonly ArchiveEntry[]) {
  const { t } = useTranslation();
  const { toast } = useToast();
  // The ids are the combined keys of kind and id, in the order in which the rows are visible.
  const selection = useListSelection({ orderedIds: visible.map(archiveEntryKey) });
  // A counter and not a flag, because restores can overlap. If two run and one ends, the count
  // drops from 2 to 1 and the page stays busy.
  const [restoring, setRestoring] = useState(0);

  async function restore(targets: readonly ArchiveEntry[]) {
    setRestoring((runs) => runs + 1);
    try {
      await archive.restore(targets);
      toast.success(t("{{label}} restored", { label: describeTargets(targets) }));
      selection.deselect(selection.selectedIds);
    } catch (failure) {
      // The error ends here, so the counter below is lowered after a failure too, and callers can
      // ignore the promise.
      toast.error(resolveErrorMessage(failure, "Could not restore. Try again."));
    }
    setRestoring((runs) => runs - 1);
  }

  const deletion = useConfirmedAction({
    async run(targets: readonly ArchiveEntry[]) {
      const deleted = await archive.remove(targets);
      // Nothing is announced if another device had restored all the targets in the meantime. An
      // error skips this part and goes to `onFailure`, leaving the selection for another attempt.
      if (deleted.length > 0) {
        toast.success(t("{{label}} deleted", { label: describeTargets(deleted) }));
      }
      selection.clear();
    },
    failureMessage: DELETE_FAILED,
    onFailure: (message) => toast.error(message),
  });

  // `run` never rejects, so that the dialog closes even after an error. The banner shows what is left.
  const purge = useConfirmedAction({
    run: (expired: readonly ArchiveEntry[]) =>
      archive.remove(expired).catch((failure) => toast.error(resolveErrorMessage(failure, DELETE_FAILED))),
    failureMessage: DELETE_FAILED,
  });

  // `selected` is taken from the visible entries, so an entry hidden by the tab or the search is
  // not acted on, even if its key is still selected.
  return {
    selection,
    selected: visible.filter((entry) => selection.isSelected(archiveEntryKey(entry))),
    busy: restoring > 0 || deletion.dialog.isLoading,
    restore: (targets: readonly ArchiveEntry[]) => void restore(targets),
    deletion,
    purge,
  };
}
