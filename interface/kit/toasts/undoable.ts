import { resolveErrorMessage } from "../../base/error-messages";
import { t } from "../../base/i18n";
import { watchAccount } from "../../data/write-queue";
import type { useToast } from "./toast-provider";
import type { ToastAction } from "./toast-stack";

type ShowToast = ReturnType<typeof useToast>["toast"];

interface UndoToastInput<Snapshot> {
  message: string;
  snapshot: Snapshot;
  restore: (snapshot: Snapshot) => void;
}

/** Its action works once, however often it is clicked. */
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
  /** Without one there is nothing to bring back. */
  snapshot?: Snapshot;
  toast: ShowToast;
  fallbackMessage?: string;
}

/** Removes at once; "Undo" then brings the item back. A failure is the caller's to tell. */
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
  /** Tells of its own failure. */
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
  /** What it takes to make the template again. */
  snapshot: Snapshot;
  performDelete: () => Promise<unknown>;
  restoreTemplate: (snapshot: Snapshot) => Promise<unknown>;
  toast: ShowToast;
}

/** The snapshot is all that is left of the template, so an "Undo" that fails is offered again. */
export function runUndoableTemplateDelete<Snapshot>({ restoreTemplate, ...rest }: UndoableTemplateDelete<Snapshot>) {
  const isSameAccount = watchAccount();
  function restore(snapshot: Snapshot) {
    restoreTemplate(snapshot).catch((failure: unknown) => {
      if (isSameAccount()) {
        const message = resolveErrorMessage(failure, "Could not restore");
        rest.toast.error(message, { action: buildUndoToast({ message, snapshot, restore }).action });
      }
    });
  }
  return runUndoableDelete({ ...rest, message: t("Template deleted"), restore });
}
