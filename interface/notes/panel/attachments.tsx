import type { Note } from "@shared/productivity/notes";
import type { Ref } from "react";
import { resolveErrorMessage } from "../../base/error-messages";
import { MediaAttachmentPanel, type MediaAttachmentPanelHandle } from "../../core/attachments/panel";
import { useToast } from "../../kit/toasts/toast-provider";
import { deleteNoteAttachment, uploadNoteAttachment } from "../store/personal-notes";

export function NoteAttachments({ note, ref }: { note: Note; ref: Ref<MediaAttachmentPanelHandle> }) {
  const { toast } = useToast();
  return (
    <MediaAttachmentPanel
      ref={ref}
      attachments={note.attachments}
      uploadsPlace={`note:${note.id}`}
      canUpload
      showDropzone={false}
      onUpload={(file) => uploadNoteAttachment(note, file)}
      onCancelUpload={() => window.notes.cancelAttachmentUpload()}
      onDownload={({ url, name }) =>
        window.notes
          .downloadAttachment(url, name)
          .catch((failure) => toast.error(resolveErrorMessage(failure, "Could not download this file. Try again.")))
      }
      onDelete={({ id }) =>
        deleteNoteAttachment(note.id, id).catch((failure) =>
          toast.error(resolveErrorMessage(failure, "Could not remove this file. Try again.")),
        )
      }
      fetchPreviewBytes={fetchPreviewBytes}
      onTransferProgress={window.notes.onTransferProgress}
    />
  );
}

const fetchPreviewBytes = (url: string) => window.notes.fetchAttachmentBytes(url);
