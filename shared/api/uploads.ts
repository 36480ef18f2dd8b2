import { z } from "zod";
import { noteSchema } from "../productivity/notes";
import { taskSchema } from "../productivity/tasks";
import { supportTicketMessageSchema } from "../support/tickets";
import { channelMessageSchema } from "../teams/channel-messages";
import { teamFileListItemSchema } from "../teams/files";
import { domain, op } from "./operation";

const file = { body: z.file() };

/** Requests that upload a file as the part "file" of a multipart body. Only the main process sends them. */
export const uploadsApi = domain("uploads", {
  toTask: op("POST /tasks/:taskId/attachments", { ...file, answer: taskSchema }),
  toTeamTask: op("POST /teams/:teamId/tasks/:taskId/attachments", { ...file, answer: taskSchema }),
  toNote: op("POST /notes/:noteId/attachments", { ...file, answer: noteSchema }),
  toMessage: op("POST /teams/:teamId/channels/:channelId/messages/:messageId/attachments", {
    ...file,
    answer: channelMessageSchema,
  }),
  toTeam: op("POST /teams/:teamId/files", { ...file, answer: teamFileListItemSchema }),
  toTicketMessage: op("POST /support/tickets/:ticketId/messages/:messageId/attachments", {
    ...file,
    answer: supportTicketMessageSchema,
  }),
});
