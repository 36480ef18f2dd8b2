import type { NamesOf } from "../requests";

export const attachmentsNames: NamesOf<"attachments"> = {
  cancelUpload: "main",
};
