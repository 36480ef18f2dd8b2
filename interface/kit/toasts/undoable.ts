import { resolveErrorMessage } from "../../base/error-messages";
import { t } from "../../base/i18n";
import type { useToast } from "./toast-provider";
import type { ToastAction } from "./toast-stack";

type ShowToast = ReturnType<typeof useToast>["toast"];

interface UndoToastInput<Snapshot> {
  message: string;
  snapshot: Snapshot;
  restore: (snapshot: Snapshot) => void;
}

/** A toast with an "Undo" that only works once. */
export function buildUndoToast<Snapshot>({ message, snapshot, restore }: UndoToastInput<Snapshot>): {
  message: string;
  action: ToastAction;
} {
  let used = false;
  return {
    message,
    action: {
      label: t("Undo"),
      undoes: true,
      onClick() {
        if (!used) {
          used = true;
          restore(snapshot);
        }
      },
    },
  };
}

interface UndoableDelete<Snapshot> extends Omit<UndoToastInput<Snapshot>, "snapshot"> {
  performDelete: () => Promise<unknown>;
  /** Without a snapshot there is no "Undo". */
  snapshot?: Snapshot;
  toast: ShowToast;
  fallbackMessage?: string;
}

/** Deletes an item and offers "Undo", which restores it. The caller shows errors of the delete. */
export async function runUndoableDelete<Snapshot>({
  performDelete,
  message,
  snapshot,
  restore,
  toast,
  fallbackMessage,
}: UndoableDelete<Snapshot>): Promise<void> {
  await performDelete();
  if (snapshot !== undefined) {
    const undo = buildUndoToast({ message, snapshot, restore });
    toast.success(undo.message, { action: undo.action });
  } else if (fallbackMessage) {
    toast.success(fallbackMessage);
  }
}

interface UndoableArchive {
  id: string;
  performArchive: () => Promise<unknown>;
  message: string;
  /** Shows its own errors. */
  restoreArchived: (id: string) => unknown;
  toast: ShowToast;
}

export const runUndoableArchive = ({ id, performArchive, message, restoreArchived, toast }: UndoableArchive) =>
  runUndoableDelete({
    performDelete: performArchive,
    message,
    snapshot: { id },
    restore: (archived) => void restoreArchived(archived.id),
    toast,
  });

interface UndoableTemplateDelete<Snapshot> {
  /** The data needed to create the template again. */
  snapshot: Snapshot;
  performDelete: () => Promise<unknown>;
  restoreTemplate: (snapshot: Snapshot) => Promise<unknown>;
  toast: ShowToast;
}

/** Offers "Undo" again if it fails, because the snapshot is all that is left of the template. */
export function runUndoableTemplateDelete<Snapshot>({ restoreTemplate, ...rest }: UndoableTemplateDelete<Snapshot>) {
  function restore(snapshot: Snapshot) {
    restoreTemplate(snapshot).catch((failure: unknown) => {
      const message = resolveErrorMessage(failure, "Could not restore");
      rest.toast.error(message, { action: buildUndoToast({ message, snapshot, restore }).action });
    });
  }
  return runUndoableDelete({ ...rest, message: t("Template deleted"), restore });
}
