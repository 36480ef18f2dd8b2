import { z } from "zod";
import { dateTime, id, text, trimmedText } from "../common/fields";
import { offsetPageMetaSchema, offsetPageQuerySchema } from "../common/paging";
import { fileAttachmentSchema } from "../files/attachments";

export const SUPPORT_TICKET_SUBJECT_MIN = 3;
export const SUPPORT_TICKET_SUBJECT_MAX = 120;
export const SUPPORT_TICKET_BODY_MIN = 10;
export const SUPPORT_TICKET_BODY_MAX = 4000;

export const supportTicketCategorySchema = z.enum(["billing", "account", "teams", "bugs", "feature_request", "other"]);
export type SupportTicketCategory = z.infer<typeof supportTicketCategorySchema>;

export const supportTicketStatusSchema = z.enum(["open", "awaiting_staff", "awaiting_user", "escalated", "closed"]);
export type SupportTicketStatus = z.infer<typeof supportTicketStatusSchema>;

export const supportTicketResolutionSchema = z.enum(["resolved", "duplicate", "no_action", "other"]);
export type SupportTicketResolution = z.infer<typeof supportTicketResolutionSchema>;

export const supportTicketAuthorKindSchema = z.enum(["user", "staff", "system"]);
export type SupportTicketAuthorKind = z.infer<typeof supportTicketAuthorKindSchema>;

export const supportTicketClientDiagnosticsSchema = z
  .object({
    appVersion: text(0, 64),
    platform: text(0, 64),
    osVersion: text(0, 128),
    deviceModel: text(0, 128).nullable(),
  })
  .partial();
export type SupportTicketClientDiagnostics = z.infer<typeof supportTicketClientDiagnosticsSchema>;

/** The page and the situation in which the user asked for help. */
export const supportTicketContextSchema = z.object({
  teamId: id.nullish(),
  deepLinkPath: text(0, 500).nullish(),
  clientDiagnostics: supportTicketClientDiagnosticsSchema.optional(),
});
export type SupportTicketContext = z.infer<typeof supportTicketContextSchema>;

export const supportTicketMessageSchema = z.object({
  id,
  body: z.string(),
  authorKind: supportTicketAuthorKindSchema,
  createdAt: dateTime,
  attachments: z.array(fileAttachmentSchema).default([]),
});
export type SupportTicketMessage = z.infer<typeof supportTicketMessageSchema>;

const body = trimmedText(SUPPORT_TICKET_BODY_MIN, SUPPORT_TICKET_BODY_MAX);

export const createSupportTicketMessageRequestSchema = z.object({ body });
export type CreateSupportTicketMessageRequest = z.input<typeof createSupportTicketMessageRequestSchema>;

export const createSupportTicketRequestSchema = z.object({
  category: supportTicketCategorySchema,
  subject: trimmedText(SUPPORT_TICKET_SUBJECT_MIN, SUPPORT_TICKET_SUBJECT_MAX),
  body,
  context: supportTicketContextSchema.optional(),
});
export type CreateSupportTicketRequest = z.input<typeof createSupportTicketRequestSchema>;

export const supportTicketDetailTicketSchema = z.object({
  id,
  category: supportTicketCategorySchema,
  subject: z.string(),
  status: supportTicketStatusSchema,
  createdAt: dateTime,
  updatedAt: dateTime,
});
export type SupportTicketDetailTicket = z.infer<typeof supportTicketDetailTicketSchema>;

export const supportTicketSummarySchema = supportTicketDetailTicketSchema.extend({
  lastMessagePreview: z.string().nullable(),
  lastMessageAt: dateTime.nullable(),
});
export type SupportTicketSummary = z.infer<typeof supportTicketSummarySchema>;

/** The selected files are uploaded to the first message. */
export const createSupportTicketResponseSchema = supportTicketSummarySchema.extend({ initialMessageId: id });
export type CreateSupportTicketResponse = z.infer<typeof createSupportTicketResponseSchema>;

export const supportTicketDetailSchema = z.object({
  ticket: supportTicketDetailTicketSchema,
  messages: z.array(supportTicketMessageSchema),
});
export type SupportTicketDetail = z.infer<typeof supportTicketDetailSchema>;

export const listSupportTicketsQuerySchema = offsetPageQuerySchema(50, 20);

export const supportTicketListResponseSchema = z.object({
  tickets: z.array(supportTicketSummarySchema),
  ...offsetPageMetaSchema.shape,
});
