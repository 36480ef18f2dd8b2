import { z } from "zod";
import { count, dateTime, text, webAddress } from "../common/fields";
import { limitQuerySchema, positiveQueryNumber } from "../common/paging";
import type { githubItemKindSchema } from "../productivity/task-links";
import { userRefSchema } from "./connect";

export const githubConnectRequestSchema = z.object({ redirectUri: text(1, 500) });
export const githubConnectResponseSchema = z.object({ installUrl: webAddress, state: z.string() });
export const githubCompleteRequestSchema = z.object({
  state: text(1, 200),
  installationId: positiveQueryNumber.optional(),
});

export const githubAccountTypeSchema = z.enum(["User", "Organization"]);
export const githubRepoSelectionSchema = z.enum(["all", "selected"]);

export const githubConnectionStatusSchema = z.object({
  connected: z.boolean(),
  accountLogin: z.string().optional(),
  accountType: githubAccountTypeSchema.optional(),
  repoSelection: githubRepoSelectionSchema.optional(),
  connectedAt: dateTime.optional(),
  suspended: z.boolean().optional(),
});
export type GithubConnectionStatus = z.infer<typeof githubConnectionStatusSchema>;

export const githubConnectionDetailSchema = githubConnectionStatusSchema.extend({
  connectedBy: userRefSchema.nullish(),
  lastWebhookAt: dateTime.nullish(),
  lastReconcileAt: dateTime.nullish(),
  linkedItemCount: count.optional(),
});

export const githubRepoSchema = z.object({
  fullName: z.string(),
  private: z.boolean(),
  defaultBranch: z.string(),
  htmlUrl: webAddress,
});
export type GithubRepo = z.infer<typeof githubRepoSchema>;

export const githubRepoListQuerySchema = z.object({
  q: text(0, 200).optional(),
  cursor: text(0, 200).optional(),
  pageSize: limitQuerySchema(25, 50),
});

export const githubReposResponseSchema = z.object({
  repos: z.array(githubRepoSchema),
  nextCursor: z.string().nullable(),
});

export interface GithubItemRef {
  repoFullName: string;
  number: number;
  kind: z.infer<typeof githubItemKindSchema>;
}

/** Also matches if more follows, such as a tab of the pull request or the anchor of a comment. */
export const GITHUB_URL_PATTERN =
  /^https:\/\/(?:www\.)?github\.com\/([\w.-]+)\/([\w.-]+)\/(pull|issues)\/(\d+)(?:[/?#]\S*)?$/;

export function parseGithubItemUrl(raw: string): GithubItemRef | null {
  const [, owner, repo, word, digits] = GITHUB_URL_PATTERN.exec(raw.trim()) ?? [];
  const number = Number(digits);
  if (!Number.isSafeInteger(number) || number < 1) {
    return null;
  }
  return { repoFullName: `${owner}/${repo}`, number, kind: word === "pull" ? "pull_request" : "issue" };
}
