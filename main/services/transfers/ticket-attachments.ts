import { readFile } from "node:fs/promises";
import { uploadsApi } from "@shared/api/uploads";
import { text } from "@shared/common/fields";
import type { TicketTransferRequests } from "@shared/ipc/transfer-requests";
import { createApiClient } from "../../api/client";
import type { ApiClientConfig } from "../../api/request";
import { readDiagnosticsLogFileForUpload } from "../../base/diagnostics-log";
import { parseIpcPayload } from "../failure";
import { type Handlers, handleAuthIpc } from "../handle";
import { readSentFile } from "./sent-file";

/**
 * These files are small, so they are sent as ordinary requests. They report no progress and don't interrupt other
 * uploads.
 */
export function ticketAttachmentHandlers(config: ApiClientConfig): Handlers<TicketTransferRequests> {
  const { toTicketMessage } = createApiClient(uploadsApi, config);
  const attach = (ids: readonly unknown[], bytes: Uint8Array, filename: string, type: string) => {
    const [ticketId, messageId] = ids.map((id) => parseIpcPayload(text(1), id));
    return toTicketMessage(ticketId ?? "", messageId ?? "", new File([new Uint8Array(bytes)], filename, { type }));
  };
  return {
    uploadAttachment: (ticketId, messageId, ...sent: unknown[]) =>
      handleAuthIpc(async () => {
        const { content, filename, mimeType } = readSentFile(sent);
        const bytes = typeof content === "string" ? await readFile(content) : content;
        return attach([ticketId, messageId], bytes, filename, mimeType);
      }),
    uploadDiagnosticsLog: (ticketId, messageId) =>
      handleAuthIpc(() => {
        const log = readDiagnosticsLogFileForUpload();
        if (!log) {
          throw new Error("Diagnostics log is not available");
        }
        return attach([ticketId, messageId], log.bytes, log.filename, log.mimeType);
      }),
  };
}
