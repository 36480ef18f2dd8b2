import { z } from "zod";
import { dateTime, id, text, webAddress } from "../common/fields";

const count = z.int().min(0);

export const driveLinkKindSchema = z.enum(["google_drive", "onedrive", "dropbox"]);

export const externalAttachmentSchema = z.object({
  id,
  kind: driveLinkKindSchema.default("google_drive"),
  externalId: text(1, 255),
  name: text(1, 255),
  mimeType: z.string(),
  webViewLink: webAddress,
  iconLink: webAddress.nullish(),
  sizeBytes: count.nullish(),
});
export type DriveLink = z.infer<typeof externalAttachmentSchema>;

export const figmaFileKindSchema = z.enum(["design", "file", "board", "proto", "slides", "make"]);

export const FIGMA_EMBED_HOST = "embed.figma.com";

export function isFigmaEmbedUrl(url: string): boolean {
  const trimmed = url.trim();
  // biome-ignore lint/suspicious/noControlCharactersInRegex: a control character is exactly what must not pass
  if (/[\s\u0000-\u001f\u007f\\]/.test(trimmed)) {
    return false;
  }
  return /^https:\/\/([^/?#]*)/i.exec(trimmed)?.[1]?.toLowerCase() === FIGMA_EMBED_HOST;
}

export const figmaLinkSchema = z.object({
  id,
  fileKey: z.string(),
  nodeId: z.string().nullable(),
  kind: figmaFileKindSchema,
  name: z.string(),
  url: webAddress,
  embedUrl: webAddress.refine(isFigmaEmbedUrl, { error: `embedUrl must be https on ${FIGMA_EMBED_HOST}` }),
  thumbnailUrl: webAddress.nullable(),
  stale: z.boolean().default(false),
  createdAt: dateTime,
});
export type FigmaLink = z.infer<typeof figmaLinkSchema>;

export const githubItemKindSchema = z.enum(["issue", "pull_request"]);
export const githubItemStateSchema = z.enum(["open", "closed", "merged", "draft"]);
export const githubChecksSchema = z.enum(["pending", "success", "failure"]);

export const githubItemSchema = z.object({
  repoFullName: z.string(),
  number: z.int().min(1),
  kind: githubItemKindSchema,
  title: z.string(),
  state: githubItemStateSchema,
  url: webAddress,
  authorLogin: z.string(),
});

export const githubLinkSchema = z.object({
  id,
  ...githubItemSchema.shape,
  checks: githubChecksSchema.nullable(),
  stale: z.boolean().optional(),
  updatedAt: dateTime,
});
export type GithubLink = z.infer<typeof githubLinkSchema>;

export const MEETING_URL_MAX_LENGTH = 500;
export const meetingProviderSchema = z.enum(["meet", "teams", "zoom", "other"]);
export const meetingLinkSourceSchema = z.enum(["manual", "calendar", "created"]);

export const meetingLinkSchema = z.object({
  id,
  provider: meetingProviderSchema,
  joinUrl: webAddress.refine((url) => url.length <= MEETING_URL_MAX_LENGTH),
  source: meetingLinkSourceSchema,
  createdAt: dateTime,
});
export type MeetingLink = z.infer<typeof meetingLinkSchema>;

export const slackLinkSchema = z.object({
  permalink: webAddress,
  channelName: z.string().nullable(),
  messageAuthorName: z.string().nullable(),
  createdAt: dateTime,
});
export type SlackLink = z.infer<typeof slackLinkSchema>;
