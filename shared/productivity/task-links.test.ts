import { expect, it } from "vitest";
import {
  createFigmaLinkRequestSchema,
  createGithubLinkRequestSchema,
  githubItemSearchQuerySchema,
  isFigmaEmbedUrl,
} from "./task-links";

it.each([
  ["HTTPS://EMBED.FIGMA.COM", true],
  [" https://embed.figma.com/design/abc?x=1#y ", true],
  ["https://embed.figma.com:443/design", false],
  ["https://user@embed.figma.com/design", false],
  ["https://a.embed.figma.com/design", false],
  ["http://embed.figma.com/design", false],
  ["https://embed.figma.com/a b", false],
  ["https://embed.figma.com\\@elsewhere.example", false],
  ["", false],
])("shows %j inside a task: %s", (url, expected) => {
  expect(isFigmaEmbedUrl(url)).toBe(expected);
});

it.each([
  [{ url: " https://www.figma.com/file/abcde " }, true],
  [{ fileKey: "abcde", nodeId: "1-2;3-4" }, true],
  [{ fileKey: "abcd" }, false],
  [{ fileKey: "abcde", nodeId: "1:2" }, false],
  [{ fileKey: "abcde", nodeId: "1-2;" }, false],
  [{ url: "https://www.figma.com/file/abcde", fileKey: "abcde" }, false],
])("links the design %j: %s", (request, expected) => {
  expect(createFigmaLinkRequestSchema.safeParse(request).success).toBe(expected);
});

it.each([
  ["owner/repo.js", true],
  ["owner/repo/more", false],
  ["repo", false],
])("links an issue of %s: %s", (repoFullName, expected) => {
  expect(createGithubLinkRequestSchema.safeParse({ repoFullName, number: 1, kind: "issue" }).success).toBe(expected);
});

it("searches open items, 25 to a page, unless told otherwise", () => {
  expect(githubItemSearchQuerySchema.parse({})).toEqual({ state: "open", pageSize: 25 });
});
