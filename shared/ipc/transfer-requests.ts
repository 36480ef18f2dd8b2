import type { ExportPersonalDataOptions } from "../account/data-export";
import type { Unsure } from "../api/operation";
import type { ReportExportRequest } from "../company/report-document";
import type { Note } from "../productivity/notes";
import type { Task } from "../productivity/tasks";
import type { SupportTicketMessage } from "../support/tickets";
import type { ChannelMessage } from "../teams/channel-messages";
import type { TeamFile } from "../teams/files";

/** `saved` is false if the user closed the dialog. */
export type SavedFile = { saved: false } | { saved: true; filePath: string };

/* Starting an upload cancels the one that is running, except for uploads to support tickets. The bridge sends a file
   as four values: bytes, name, type and path. If there is a path, the main process reads the file from there, and no
   bytes are sent. */

export interface TaskTransferRequests {
  uploadAttachment(taskId: string, file: File): Unsure<Task>;
  uploadAttachmentForTeam(teamId: string, taskId: string, file: File): Unsure<Task>;
  downloadAttachment(url: string, filename: string): SavedFile;
  fetchAttachmentBytes(url: string): Uint8Array;
}

export interface NoteTransferRequests {
  uploadAttachment(noteId: string, file: File): Unsure<Note>;
  downloadAttachment(url: string, filename: string): SavedFile;
  fetchAttachmentBytes(url: string): Uint8Array;
}

export interface MessageTransferRequests {
  uploadChannelMessageAttachment(
    teamId: string,
    channelId: string,
    messageId: string,
    file: File,
  ): Unsure<ChannelMessage>;
  downloadChannelMessageAttachment(url: string, filename: string): SavedFile;
  fetchChannelMessageAttachmentBytes(url: string): Uint8Array;
}

export interface TeamFileTransferRequests {
  upload(teamId: string, file: File): TeamFile;
  download(url: string, filename: string): SavedFile;
  fetchBytes(url: string): Uint8Array;
}

export interface TicketTransferRequests {
  uploadAttachment(ticketId: string, messageId: string, file: File): Unsure<SupportTicketMessage>;
  uploadDiagnosticsLog(ticketId: string, messageId: string): SupportTicketMessage;
}

export interface AttachmentRequests {
  /** Cancels the running upload, wherever it was started. */
  cancelUpload(): void;
}

export interface PersonalDataRequests {
  exportPersonalData(options?: ExportPersonalDataOptions): SavedFile;
}

export interface ReportRequests {
  export(request: ReportExportRequest): SavedFile;
}
