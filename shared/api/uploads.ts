import { z } from "zod";
import { noteSchema } from "../productivity/notes";
import { taskSchema } from "../productivity/tasks";
import { supportTicketMessageSchema } from "../support/tickets";
import { channelMessageSchema } from "../teams/channel-messages";
import { teamFileListItemSchema } from "../teams/files";
import { domain, op } from "./operation";

const file = { body: z.file() };
const attachment = { ...file, once: true } as const;

/** Requests that upload a file as the part "file" of a multipart body. Only the main process sends them. */
export const uploadsApi = domain("uploads", {
  toTask: op("POST /tasks/:taskId/attachments", { ...attachment, answer: taskSchema }),
  toTeamTask: op("POST /teams/:teamId/tasks/:taskId/attachments", { ...attachment, answer: taskSchema }),
  toNote: op("POST /notes/:noteId/attachments", { ...attachment, answer: noteSchema }),
  toMessage: op("POST /teams/:teamId/channels/:channelId/messages/:messageId/attachments", {
    ...attachment,
    answer: channelMessageSchema,
  }),
  toTeam: op("POST /teams/:teamId/files", { ...file, answer: teamFileListItemSchema }),
  toTicketMessage: op("POST /support/tickets/:ticketId/messages/:messageId/attachments", {
    ...attachment,
    answer: supportTicketMessageSchema,
  }),
});
