import { z } from "zod";
import { dateTime, id, text, trimmedText, webAddress } from "../common/fields";
import { positiveQueryNumber } from "../common/paging";
import { FIGMA_URL_MAX_LENGTH, figmaFileKindSchema } from "../productivity/task-links";
import {
  addressHandshake,
  authorizationCode,
  connectionHealthSchema,
  connectResponseSchema,
  userRefSchema,
} from "./connect";

export type FigmaFileKind = z.infer<typeof figmaFileKindSchema>;

export const figmaConnectRequestSchema = addressHandshake.connectRequest;
export const figmaConnectResponseSchema = connectResponseSchema;
export const figmaCompleteRequestSchema = addressHandshake.completeRequest(authorizationCode);

export const figmaConnectionSchema = z.object({
  figmaUserId: z.string(),
  handle: z.string(),
  email: z.string().nullable(),
  health: connectionHealthSchema,
  connectedAt: dateTime,
});
export type FigmaConnection = z.infer<typeof figmaConnectionSchema>;

export const figmaTeamConnectionSchema = figmaConnectionSchema.extend({ connectedBy: userRefSchema.nullable() });
export type FigmaTeamConnection = z.infer<typeof figmaTeamConnectionSchema>;

export const figmaStatusResponseSchema = z.object({ connection: figmaConnectionSchema.nullable() });
export type FigmaStatusResponse = z.infer<typeof figmaStatusResponseSchema>;

const pastedAddress = z.strictObject({ url: trimmedText(1, FIGMA_URL_MAX_LENGTH) });

export const figmaResolveRequestSchema = pastedAddress;

export const figmaResolvedItemSchema = z.object({
  fileKey: z.string(),
  nodeId: z.string().nullable(),
  kind: figmaFileKindSchema,
  name: z.string(),
  url: webAddress,
  embedUrl: webAddress,
  thumbnailUrl: webAddress.nullable(),
});
export type FigmaResolvedItem = z.infer<typeof figmaResolvedItemSchema>;

export const figmaIdSchema = z.string().regex(/^[0-9]{1,32}$/);

const savedSource = { id, name: z.string(), savedAt: dateTime };

export const figmaSavedSourceSchema = z.discriminatedUnion("kind", [
  z.object({ kind: z.literal("team"), ...savedSource, figmaTeamId: figmaIdSchema }),
  z.object({ kind: z.literal("project"), ...savedSource, figmaProjectId: figmaIdSchema }),
]);
export type FigmaSavedSource = z.infer<typeof figmaSavedSourceSchema>;

/** Used until the service has returned the actual limit. */
export const FIGMA_SAVED_SOURCE_MAX = 10;

export const createFigmaSourceRequestSchema = pastedAddress;
export const figmaSourcesResponseSchema = z.object({
  sources: z.array(figmaSavedSourceSchema),
  limit: z.int().min(1),
});
export type FigmaSourcesResponse = z.infer<typeof figmaSourcesResponseSchema>;

export const figmaTeamConnectionStatusResponseSchema = figmaSourcesResponseSchema.extend({
  connection: figmaTeamConnectionSchema.nullable(),
});
export type FigmaTeamConnectionStatusResponse = z.infer<typeof figmaTeamConnectionStatusResponseSchema>;

export const figmaBrowseProjectSchema = z.object({ id: figmaIdSchema, name: z.string() });
export type FigmaBrowseProject = z.infer<typeof figmaBrowseProjectSchema>;

export const figmaBrowseProjectsResponseSchema = z.object({ projects: z.array(figmaBrowseProjectSchema) });

export const figmaBrowseFileSchema = z.object({
  fileKey: z.string(),
  name: z.string(),
  thumbnailUrl: webAddress.nullable(),
  lastModified: dateTime,
  url: webAddress,
});
export type FigmaBrowseFile = z.infer<typeof figmaBrowseFileSchema>;

export const figmaBrowseFilesResponseSchema = z.object({
  files: z.array(figmaBrowseFileSchema),
  nextCursor: z.string().nullable(),
});

export const FIGMA_BROWSE_QUERY_MAX_LENGTH = 100;
export const FIGMA_BROWSE_PAGE_SIZE_MAX = 100;

export const listFigmaFilesQuerySchema = z.object({
  q: trimmedText(0, FIGMA_BROWSE_QUERY_MAX_LENGTH).optional(),
  cursor: text(1, 200).optional(),
  pageSize: positiveQueryNumber.max(FIGMA_BROWSE_PAGE_SIZE_MAX).optional(),
});

const KIND_LABELS: Record<FigmaFileKind, string> = {
  design: "Figma design",
  file: "Figma file",
  board: "FigJam board",
  proto: "Figma prototype",
  slides: "Figma slides",
  make: "Figma Make file",
};

export const figmaKindLabel = (kind: FigmaFileKind): string => KIND_LABELS[kind];
export const figmaShortKey = (fileKey: string): string => fileKey.slice(0, 6);
