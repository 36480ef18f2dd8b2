import type { NamesOf } from "../requests";

export const notesNames: NamesOf<"notes"> = {
  list: true,
  create: true,
  update: true,
  delete: true,
  deleteAttachment: true,
  uploadAttachment: true,
  downloadAttachment: true,
  fetchAttachmentBytes: true,
};
