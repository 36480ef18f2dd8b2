/*
 * Describes how staff search the audit log and what a page of it contains. The filters for staff
 * members, affected users and actions are lists with a maximum length, combined with an optional
 * time range and paging. The paging fields are spread into the objects, so they sit beside the
 * other fields and not in a nested one.
 */
import { z } from "zod";
import { dateTime, id, text } from "../../common/fields";
import { offsetPageMetaSchema, offsetPageQuerySchema, repeatedQueryList } from "../../common/paging";
import { nullableText, STAFF_USERS_PAGE_SIZE } from "./common";

export const STAFF_AUDIT_USER_FILTER_MAX = 20;
export const STAFF_AUDIT_ACTION_FILTER_MAX = 20;
export const staffAuditUserIdsQuerySchema = repeatedQueryList(id, STAFF_AUDIT_USER_FILTER_MAX);
export const staffAuditActionsQuerySchema = repeatedQueryList(text(0, 64), STAFF_AUDIT_ACTION_FILTER_MAX);

export const staffAuditQuerySchema = z.object({
  staffUserId: staffAuditUserIdsQuerySchema,
  targetUserId: staffAuditUserIdsQuerySchema,
  action: staffAuditActionsQuerySchema,
  from: dateTime.optional(),
  to: dateTime.optional(),
  ...offsetPageQuerySchema(STAFF_USERS_PAGE_SIZE).shape,
});

/**
 * The acting staff member's name is required although the id may be null, so display code can rely
 * on the name but not on a link to the account.
 */
export const staffAuditEntrySchema = z.object({
  id,
  staffUserId: id.nullable(),
  staffUsername: z.string(),
  staffDisplayName: nullableText,
  action: z.string(),
  targetUserId: id.nullable(),
  targetUsername: nullableText,
  query: nullableText,
  ip: nullableText,
  userAgent: nullableText,
  metadata: z.record(z.string(), z.unknown()).nullable(),
  createdAt: dateTime,
});

export const staffAuditPageSchema = z.object({
  entries: z.array(staffAuditEntrySchema),
  ...offsetPageMetaSchema.shape,
});
