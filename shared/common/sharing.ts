import { z } from "zod";
import { id } from "./fields";

export const mentionSchema = z.object({ userId: id, username: z.string() });

export const taskVisibilitySchema = z.enum(["private", "public", "restricted"]);
export type SharingVisibility = z.infer<typeof taskVisibilitySchema>;

export const sharedWithUserIdsSchema = z.array(id).max(100);
export const teamMemberAccessSchema = z.enum(["view", "edit"]);
export const editorUserIdsSchema = z.array(id).max(100);

/** The fields for sharing, in stored records and in updates. */
export const sharingFields = {
  visibility: taskVisibilitySchema.optional(),
  sharedWithUserIds: sharedWithUserIdsSchema.optional(),
};
export const accessFields = {
  memberAccess: teamMemberAccessSchema.optional(),
  editorUserIds: editorUserIdsSchema.optional(),
};

export const teamSharingRequestFieldsSchema = z.object({
  visibility: taskVisibilitySchema.default("private"),
  sharedWithUserIds: sharedWithUserIdsSchema.default([]),
});

export const teamTaskAccessRequestFieldsSchema = z.object({
  memberAccess: teamMemberAccessSchema.default("view"),
  editorUserIds: editorUserIdsSchema.default([]),
});
export const teamProjectAccessRequestFieldsSchema = teamTaskAccessRequestFieldsSchema;

interface Sharing {
  visibility?: SharingVisibility | undefined;
  sharedWithUserIds?: string[] | undefined;
}

interface Access {
  visibility?: SharingVisibility | undefined;
  memberAccess?: "view" | "edit" | undefined;
  editorUserIds?: string[] | undefined;
}

const PICK_TEAMMATE = { path: ["sharedWithUserIds"], error: "Pick at least one teammate" };
const PUBLIC_ONLY = { path: ["memberAccess"], error: "Whole-team edit access requires public visibility" };
const RESTRICTED_ONLY = { path: ["editorUserIds"], error: "Editors can only be set for restricted visibility" };

export function refineTeamSharingRequest<Schema extends z.ZodType<Sharing>>(schema: Schema) {
  return schema.refine(
    (item) => item.visibility !== "restricted" || Boolean(item.sharedWithUserIds?.length),
    PICK_TEAMMATE,
  );
}

/** If an update has no list of users, the stored list stays. */
export function refineTeamSharingUpdate<Schema extends z.ZodType<Sharing>>(schema: Schema) {
  return schema.refine(
    (item) => item.visibility !== "restricted" || item.sharedWithUserIds?.length !== 0,
    PICK_TEAMMATE,
  );
}

function refineAccess<Schema extends z.ZodType<Access>>(schema: Schema, absentVisibility: SharingVisibility | null) {
  const breaks = (item: Access, needed: SharingVisibility) => {
    const visibility = item.visibility ?? absentVisibility;
    return visibility !== null && visibility !== needed;
  };
  return schema
    .refine((item) => item.memberAccess !== "edit" || !breaks(item, "public"), PUBLIC_ONLY)
    .refine((item) => !item.editorUserIds?.length || !breaks(item, "restricted"), RESTRICTED_ONLY);
}

export const refineTeamTaskAccessRequest = <Schema extends z.ZodType<Access>>(schema: Schema) =>
  refineAccess(schema, "private");
export const refineTeamTaskAccessUpdate = <Schema extends z.ZodType<Access>>(schema: Schema) =>
  refineAccess(schema, null);
export const refineTeamProjectAccessRequest = refineTeamTaskAccessRequest;
export const refineTeamProjectAccessUpdate = refineTeamTaskAccessUpdate;
