/*
 * Defines how staff list, read, answer and resolve support tickets. Lists carry summaries; opening
 * a ticket gives a view that joins the detail, the messages and some facts about the user in one
 * response. Summary, detail and messages build on the shared support schemas, so a new category or
 * status there carries through to the staff side.
 */
import { z } from "zod";
import { count, dateTime, email, id, text, trimmedText } from "../../common/fields";
import { offsetPageMetaSchema, offsetPageQuerySchema, repeatedQueryList } from "../../common/paging";
import {
  supportTicketCategorySchema,
  supportTicketContextSchema,
  supportTicketMessageSchema,
  supportTicketResolutionSchema,
  supportTicketStatusSchema,
} from "../../support/tickets";
import { nullableText, STAFF_USERS_PAGE_SIZE, staffListSortDirectionSchema } from "./common";

export const staffSupportTicketQueueFilterSchema = z.enum(["all", "mine", "unassigned"]);
/**
 * The ticket statuses are spread in and "all" is added for filtering. A ticket itself cannot have
 * the status "all", because the summary uses the original enum.
 */
export const staffSupportTicketListStatusFilterSchema = z.enum([...supportTicketStatusSchema.options, "all"]);
export const staffSupportTicketListSortSchema = z.enum(["updatedAt", "createdAt", "lastMessageAt"]);

export const STAFF_SUPPORT_TICKET_USER_FILTER_MAX = 20;
export const staffSupportTicketUserIdsQuerySchema = repeatedQueryList(id, STAFF_SUPPORT_TICKET_USER_FILTER_MAX);

/**
 * Without parameters the query returns tickets that wait for staff, from all queues. sort and dir
 * have no default here, so the code that runs the query must handle their absence.
 */
export const staffSupportTicketListQuerySchema = z.object({
  status: staffSupportTicketListStatusFilterSchema.default("awaiting_staff"),
  queue: staffSupportTicketQueueFilterSchema.default("all"),
  category: supportTicketCategorySchema.optional(),
  userId: staffSupportTicketUserIdsQuerySchema,
  sort: staffSupportTicketListSortSchema.optional(),
  dir: staffListSortDirectionSchema.optional(),
  ...offsetPageQuerySchema(STAFF_USERS_PAGE_SIZE).shape,
});

/**
 * A missing attachmentCount becomes 0, but null fails. Because of the default, the field is
 * optional in the input type and always a number after parsing.
 */
export const staffSupportTicketSummarySchema = z.object({
  id,
  category: supportTicketCategorySchema,
  subject: z.string(),
  status: supportTicketStatusSchema,
  resolution: supportTicketResolutionSchema.nullable(),
  userId: id,
  userUsername: z.string(),
  userDisplayName: nullableText,
  assignedStaffId: id.nullable(),
  assignedStaffUsername: nullableText,
  lastMessagePreview: nullableText,
  lastMessageAt: dateTime.nullable(),
  attachmentCount: count.default(0),
  createdAt: dateTime,
  updatedAt: dateTime,
});

/**
 * Extends the shared message with fields for staff. Parsing with the shared schema does not remove
 * a message with isInternal set, so internal messages have to be filtered out before data goes to
 * the user.
 */
export const staffSupportTicketMessageSchema = supportTicketMessageSchema.extend({
  /** Whether only staff can see the message. */
  isInternal: z.boolean(),
  authorId: id,
  authorUsername: nullableText,
});

export const staffSupportTicketUserContextSchema = z.object({
  userId: id,
  username: z.string(),
  displayName: nullableText,
  email,
  openTicketsCount: count,
  totalTicketsCount: count,
});

/**
 * A field added to the summary also appears here and in the responses that carry a ticket. context
 * and assignedAt must be present, with null for no value.
 */
export const staffSupportTicketDetailSchema = staffSupportTicketSummarySchema.extend({
  context: supportTicketContextSchema.nullable(),
  staffNote: nullableText,
  assignedAt: dateTime.nullable(),
});

export const staffSupportTicketViewSchema = z.object({
  ticket: staffSupportTicketDetailSchema,
  messages: z.array(staffSupportTicketMessageSchema),
  userContext: staffSupportTicketUserContextSchema,
});

export const staffSupportTicketPageSchema = z.object({
  tickets: z.array(staffSupportTicketSummarySchema),
  ...offsetPageMetaSchema.shape,
});

export const staffSupportTicketMessageRequestSchema = z.object({ body: trimmedText(1, 4000) });
/**
 * A resolution is required, while the staff note can be left out or empty. The reply above
 * differs: its body needs 1 to 4000 characters.
 */
export const staffSupportTicketResolveRequestSchema = z.object({
  resolution: supportTicketResolutionSchema,
  staffNote: text(0, 2000).optional(),
});
export const staffSupportTicketResponseSchema = z.object({ ticket: staffSupportTicketDetailSchema });

export const staffDashboardSupportTicketsMetricsSchema = z.object({
  open: count,
  awaitingStaff: count,
  pending: count,
  escalated: count,
  closedLast7d: count,
});
