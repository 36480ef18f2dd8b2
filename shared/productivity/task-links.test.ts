import { expect, it } from "vitest";
import {
  createFigmaLinkRequestSchema,
  createGithubLinkRequestSchema,
  type DriveLinkKind,
  driveLinkPlace,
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
])("allows linking the Figma design %j to a task: %s", (request, expected) => {
  expect(createFigmaLinkRequestSchema.safeParse(request).success).toBe(expected);
});

it.each([
  ["owner/repo.js", true],
  ["owner/repo/more", false],
  ["repo", false],
])("allows linking an issue of the GitHub repository %s to a task: %s", (repoFullName, expected) => {
  expect(createGithubLinkRequestSchema.safeParse({ repoFullName, number: 1, kind: "issue" }).success).toBe(expected);
});

it("searches for open GitHub items, 25 to a page, by default", () => {
  expect(githubItemSearchQuerySchema.parse({})).toEqual({ state: "open", pageSize: 25 });
});

it.each<[DriveLinkKind, string, string]>([
  ["google_drive", "https://docs.google.com/spreadsheets/d/1", "Google Drive"],
  ["onedrive", "https://harbour-my.sharepoint.com/personal/1", "OneDrive"],
  ["onedrive", "https://1drv.ms/x/1", "OneDrive"],
  ["dropbox", "https://www.dropbox.com/home/1", "Dropbox"],
  ["google_drive", "https://docs.google.com@elsewhere.example/1", "elsewhere.example"],
  ["google_drive", "https://docs.google.com.elsewhere.example/1", "docs.google.com.elsewhere.example"],
  ["google_drive", "https://sites.google.com/view/1", "sites.google.com"],
  ["dropbox", "https://notdropbox.com/1", "notdropbox.com"],
])("says where the %s link %s leads: %s", (kind, webViewLink, place) => {
  expect(driveLinkPlace({ kind, webViewLink })).toBe(place);
});
