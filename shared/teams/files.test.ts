import { expect, it } from "vitest";
import {
  buildListTeamFilesQueryString,
  buildTeamFileSourceHref,
  canDeleteTeamFileFromLibrary,
  canRenameTeamFileFromLibrary,
  didTeamFileRenameChangeExtension,
  type TeamFileListQuery,
  type TeamFileOrigin,
} from "./files";

const TEAM = "11111111-1111-1111-1111-111111111111";
const ID = "22222222-2222-2222-2222-222222222222";

it.each<[TeamFileListQuery, string]>([
  [{}, ""],
  [{ q: "  " }, ""],
  [{ limit: 0 }, "?limit=0"],
  [{ limit: 50, driveKind: "dropbox", source: "drive" }, "?source=drive&driveKind=dropbox&limit=50"],
  [{ q: " annual report & plan " }, "?q=annual+report+%26+plan"],
])("builds the request for the files of %o", (query, text) => {
  expect(buildListTeamFilesQueryString(query)).toBe(text);
});

const task: TeamFileOrigin = { source: "task", taskId: ID, taskTitle: "Plan" };
const message: TeamFileOrigin = { source: "message", channelId: ID, channelName: "general", messageId: TEAM };
const drive: TeamFileOrigin = {
  source: "drive",
  kind: "onedrive",
  externalId: "7",
  webViewLink: "https://drive.example.com/7",
  linkedByUserId: ID,
};

it.each<[TeamFileOrigin, string | null, { deleted: boolean; renamed: boolean }]>([
  [{ source: "library" }, null, { deleted: true, renamed: true }],
  [drive, null, { deleted: true, renamed: false }],
  [task, `/home/teams/${TEAM}?tab=work&section=tasks&task=${ID}`, { deleted: false, renamed: false }],
  [message, `/home/teams/${TEAM}?tab=messages&channel=${ID}&message=${TEAM}`, { deleted: false, renamed: false }],
])(
  "knows where the file %o is stored, and whether it can be renamed or deleted",
  (origin, href, { deleted, renamed }) => {
    expect(buildTeamFileSourceHref(TEAM, { origin })).toBe(href);
    expect(canDeleteTeamFileFromLibrary({ origin, canDelete: true })).toBe(deleted);
    expect(canRenameTeamFileFromLibrary({ origin, canDelete: true })).toBe(renamed);
    expect(canDeleteTeamFileFromLibrary({ origin, canDelete: false })).toBe(false);
  },
);

it.each([
  ["report.pdf", "report.docx", true],
  ["report.pdf", "report", true],
  ["report.PDF", "summary.pdf", false],
  ["Makefile", "Readme", false],
])("%s renamed to %s changes the extension: %s", (before, after, changed) => {
  expect(didTeamFileRenameChangeExtension(before, after)).toBe(changed);
});
