import type { GithubLink, MeetingLink } from "@shared/productivity/task-links";

const CREATED_AT = "2026-01-05T08:00:00.000Z";

export const makeMeetingLink = (fields: Partial<MeetingLink> = {}): MeetingLink => ({
  id: crypto.randomUUID(),
  provider: "zoom",
  joinUrl: "https://zoom.us/j/1",
  source: "manual",
  createdAt: CREATED_AT,
  ...fields,
});

export const makeGithubLink = (fields: Partial<GithubLink> = {}): GithubLink => ({
  id: crypto.randomUUID(),
  repoFullName: "harbour/app",
  number: 1,
  kind: "issue",
  title: "The dock is full",
  state: "open",
  url: "https://github.com/harbour/app/issues/1",
  authorLogin: "jonas",
  checks: null,
  updatedAt: CREATED_AT,
  ...fields,
});
