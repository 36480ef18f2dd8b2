import type { CreateTemplateRequest, Template } from "@shared/productivity/templates";
import { t } from "../../base/i18n";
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

interface UndoableTemplateDelete {
  template: Template;
  performDelete: () => Promise<unknown>;
  restoreTemplate: (request: CreateTemplateRequest) => unknown;
  toast: ShowToast;
}

export const runUndoableTemplateDelete = ({
  template,
  performDelete,
  restoreTemplate,
  toast,
}: UndoableTemplateDelete) =>
  runUndoableDelete({
    performDelete,
    message: t("Template deleted"),
    snapshot: templateToCreateSnapshot(template),
    restore: (request) => void restoreTemplate(request),
    toast,
  });

/** What it takes to make the template again. */
const templateToCreateSnapshot = ({
  lifeContext,
  kind,
  title,
  description,
  payload,
  sourceEntityId,
}: Template): CreateTemplateRequest => ({
  lifeContext,
  kind,
  title,
  ...(description !== null && { description }),
  payload,
  ...(sourceEntityId !== null && { sourceEntityId }),
});
