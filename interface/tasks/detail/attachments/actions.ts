import type { FileAttachment } from "@shared/files/attachments";
import type { DriveLink } from "@shared/productivity/task-links";
import { resolveErrorMessage } from "../../../base/error-messages";
import { t } from "../../../base/i18n";
import { useTaskStoreActions } from "../../store/context";
import { useTaskPanel } from "../panel-context";

/** Each action applies to the task that was open when it was called. */
export function useTaskAttachmentActions() {
  const { task, requestConfirm, setActionError } = useTaskPanel();
  const store = useTaskStoreActions();

  async function deleteInOrder(attachments: readonly FileAttachment[]) {
    for (const { id } of attachments) {
      // After an error, a second attempt skips what has already been attached.
      const { attachments: held } = store.getTask(task.id) ?? task;
      if (held.some((attachment) => attachment.id === id)) {
        await store.deleteAttachment(task.id, id);
      }
    }
  }

  return {
    confirmDeleteAttachments: (attachments: readonly FileAttachment[]) =>
      requestConfirm({
        ...askToRemove(attachments),
        confirmLabel: t("Remove"),
        action: () => deleteInOrder(attachments),
      }),
    confirmDeleteDriveLink: (link: DriveLink) =>
      requestConfirm({
        title: t("Remove Drive link?"),
        message: t('"{{name}}" will be unlinked from this task.', { name: link.name }),
        confirmLabel: t("Remove"),
        action: () => store.unlinkDriveFile(task.id, link),
      }),
    async handleDownloadAttachment({ url, name }: FileAttachment) {
      setActionError(null);
      await store
        .downloadAttachment(url, name)
        .catch((failure) => setActionError(resolveErrorMessage(failure, "Could not download this file. Try again.")));
    },
  };
}

function askToRemove(attachments: readonly FileAttachment[]) {
  const count = attachments.length;
  return count > 1
    ? {
        title: t("Remove {{count}} attachments?", { count }),
        message: t("{{count}} attachments will be deleted from this task.", { count }),
      }
    : {
        title: t("Remove attachment?"),
        message: t('"{{name}}" will be deleted from this task.', { name: attachments[0]?.name || t("This file") }),
      };
}
