/*
 * Defines how staff search teams and open a single one. List items and the detail share one set of
 * fields and differ in how they point to other teams: the list gives only the id of the parent,
 * the detail gives names as well.
 */
import { z } from "zod";
import { count, dateTime, id, trimmedText } from "../../common/fields";
import { offsetPageMetaSchema, offsetPageQuerySchema } from "../../common/paging";
import { nullableText } from "./common";

export const STAFF_TEAMS_PAGE_SIZE = 50;
export const staffTeamListScopeSchema = z.enum(["root", "all"]);

/**
 * Without parameters the search text is empty and the scope is "root", so sub-teams need an
 * explicit scope of "all".
 */
export const staffTeamListQuerySchema = z.object({
  q: trimmedText(0, 200).default(""),
  scope: staffTeamListScopeSchema.default("root"),
  ...offsetPageQuerySchema(STAFF_TEAMS_PAGE_SIZE).shape,
});

export const staffTeamOwnerSchema = z.object({
  id,
  username: z.string(),
  displayName: nullableText,
  email: z.string(),
});

const team = {
  id,
  name: z.string(),
  isRoot: z.boolean(),
  workspaceKind: z.string(),
  memberCount: count,
  owner: staffTeamOwnerSchema.nullable(),
  createdAt: dateTime,
};

export const staffTeamListItemSchema = z.object({ ...team, parentTeamId: id.nullable() });

export const staffTeamListPageSchema = z.object({
  teams: z.array(staffTeamListItemSchema),
  ...offsetPageMetaSchema.shape,
});

export const staffTeamRefSchema = z.object({ id, name: z.string() });

/**
 * parent can be null, but root is required, so even a team at the top has to send one.
 */
export const staffTeamDetailSchema = z.object({
  team: z.object({
    ...team,
    slug: z.string(),
    parent: staffTeamRefSchema.nullable(),
    root: staffTeamRefSchema,
    subTeamCount: count,
  }),
});
