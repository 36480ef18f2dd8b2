import { uploadsApi } from "@shared/api/uploads";
import { resolveTrustedAttachmentUrl } from "@shared/files/attachments";
import type { TransferProgress } from "@shared/files/transfer";
import type { IpcErrorEnvelope } from "@shared/ipc/envelope";
import type {
  MessageTransferRequests,
  NoteTransferRequests,
  TaskTransferRequests,
  TeamFileTransferRequests,
} from "@shared/ipc/transfer-requests";
import { z } from "zod";
import { ApiClientError } from "../../api/api-client-error";
import { countPlaces, fillPath } from "../../api/path";
import { type ApiClientConfig, isTokenExpired, repeatAfterRenewal } from "../../api/request";
import { getMainWindow } from "../../base/main-window";
import { push } from "../../base/push";
import { parseIpcPayload } from "../failure";
import { type Handlers, handleAuthIpc, handleRequests } from "../handle";
import { saveFile } from "../save-dialog";
import { forgetInflight } from "../shared-reads";
import { downloadAttachmentWithProgress, fetchAttachmentBytes } from "./download";
import { readSentFile } from "./sent-file";
import { ticketAttachmentHandlers } from "./ticket-attachments";
import { cancelActiveAttachmentUpload, type Progress, postMultipartUpload, runAsActiveUpload } from "./upload";

type ProgressChannel = "tasks:transferProgress" | "teamFiles:transferProgress";

/** Reports progress to the page that asked, on the common channel and on the one of its domain. */
function progressReporter(channel: ProgressChannel, transfer: Omit<TransferProgress, keyof Progress>) {
  const page = getMainWindow();
  return ({ transferred, total, percent }: Progress) => {
    const progress = { ...transfer, transferred, total, percent };
    push(page, "attachments:transferProgress", progress);
    push(page, channel, progress);
  };
}

const savingSchema = z.tuple([z.string(), z.string()]);

export function registerTransferHandlers(config: ApiClientConfig): void {
  /** Tells the session only of expired tokens. Other refusals of a transfer don't concern it. */
  const withToken = <Answer>(transfer: (token: string | null) => Promise<Answer>) =>
    repeatAfterRenewal(config, async () => {
      const token = config.getAccessToken?.() ?? null;
      try {
        return await transfer(token);
      } catch (failure) {
        if (isTokenExpired(failure)) {
          config.onUnauthorized?.(token);
        }
        throw failure;
      }
    });
  const trusted = (url: string) => resolveTrustedAttachmentUrl(url, config.baseUrl);

  function upload<Schema extends z.ZodType>(
    { route, answer }: { route: string; answer: Schema },
    channel: ProgressChannel,
    owner?: "taskId" | "noteId" | "messageId",
  ) {
    const [, template = ""] = route.split(" ");
    const places = countPlaces(template);
    return (...args: unknown[]): Promise<z.output<Schema> | IpcErrorEnvelope> =>
      handleAuthIpc(() => {
        const file = readSentFile(args.slice(places));
        const report = progressReporter(channel, {
          kind: "upload",
          filename: file.filename,
          ...(owner && { [owner]: args[places - 1] }),
        });
        const url = config.baseUrl + fillPath(template, args);
        return runAsActiveUpload((signal) =>
          withToken((token) => postMultipartUpload(url, token, file, answer, report, signal)),
        ).finally(() => forgetInflight());
      });
  }

  const save = (url: () => string, filename: string, channel: ProgressChannel) =>
    saveFile(filename, async (filePath) => {
      const report = progressReporter(channel, { kind: "download", filename });
      await withToken((token) => downloadAttachmentWithProgress(url(), token, filePath, report));
    });

  /** Checks the address before asking the user where to save. */
  const download = (...args: unknown[]) =>
    handleAuthIpc(() => {
      const [address, filename] = parseIpcPayload(savingSchema, args);
      const url = trusted(address);
      return save(() => url, filename, "tasks:transferProgress");
    });

  /** Asks where to save before it downloads. Errors other than the service's own become a failed download. */
  const downloadAfterAsking =
    (channel: ProgressChannel) =>
    (...args: unknown[]) =>
      handleAuthIpc(async () => {
        const [address, filename] = parseIpcPayload(savingSchema, args);
        try {
          return await save(() => trusted(address), filename, channel);
        } catch (failure) {
          throw failure instanceof ApiClientError
            ? failure
            : new ApiClientError("Download failed", "REQUEST_FAILED", 0);
        }
      });

  const fetchBytes = (url: unknown) =>
    handleAuthIpc(() => withToken((token) => fetchAttachmentBytes(trusted(parseIpcPayload(z.string(), url)), token)));

  const { toTask, toTeamTask, toNote, toMessage, toTeam } = uploadsApi.operations;
  const tasks: Handlers<TaskTransferRequests> = {
    uploadAttachment: upload(toTask, "tasks:transferProgress", "taskId"),
    uploadAttachmentForTeam: upload(toTeamTask, "tasks:transferProgress", "taskId"),
    downloadAttachment: downloadAfterAsking("tasks:transferProgress"),
    fetchAttachmentBytes: fetchBytes,
  };
  const notes: Handlers<NoteTransferRequests> = {
    uploadAttachment: upload(toNote, "tasks:transferProgress", "noteId"),
    downloadAttachment: download,
    fetchAttachmentBytes: fetchBytes,
  };
  const messages: Handlers<MessageTransferRequests> = {
    uploadChannelMessageAttachment: upload(toMessage, "tasks:transferProgress", "messageId"),
    downloadChannelMessageAttachment: download,
    fetchChannelMessageAttachmentBytes: fetchBytes,
  };
  const teamFiles: Handlers<TeamFileTransferRequests> = {
    upload: upload(toTeam, "teamFiles:transferProgress"),
    download: downloadAfterAsking("teamFiles:transferProgress"),
    fetchBytes,
  };
  handleRequests("attachments", { cancelUpload: cancelActiveAttachmentUpload });
  handleRequests("tasks", tasks);
  handleRequests("notes", notes);
  handleRequests("teams", messages);
  handleRequests("teamFiles", teamFiles);
  handleRequests("support", ticketAttachmentHandlers(config));
}
