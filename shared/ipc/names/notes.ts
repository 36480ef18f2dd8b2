import type { NamesOf } from "../requests";

export const notesNames: NamesOf<"notes"> = {
  list: "service",
  create: "service",
  update: "service",
  delete: "service",
  deleteAttachment: "service",
  uploadAttachment: "main",
  downloadAttachment: "main",
  fetchAttachmentBytes: "main",
};
