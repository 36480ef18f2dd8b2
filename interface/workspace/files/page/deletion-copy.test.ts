import type { TeamFile, TeamFileOrigin } from "@shared/teams/files";
import { expect, it } from "vitest";
import { aTeamFile } from "../../../testing/team-files";
import { describeBulkDeletion } from "./deletion-copy";

const ORIGINS: Record<string, TeamFileOrigin> = {
  upload: { source: "library" },
  link: { source: "drive", kind: "dropbox", externalId: "1", webViewLink: "https://drive.test/", linkedByUserId: "1" },
  attached: { source: "task", taskId: "1", taskTitle: "Lease" },
};

/** "theirs" is a file that the user may not delete. */
function select(kinds: string): TeamFile[] {
  return kinds.split(" ").map((kind, index) =>
    aTeamFile({
      id: String(index),
      canDelete: kind === "upload" || kind === "link",
      origin: ORIGINS[kind] ?? { source: "library" },
    }),
  );
}

it.each([
  ["link", "Remove cloud link?", "File deleted"],
  ["link link", "Remove selected links?", "2 files deleted"],
  [
    "upload link attached",
    "Remove selected files?",
    "Updated 2 files. 1 selected file must be removed from its task or message.",
  ],
  ["upload theirs", "Delete file from library?", "Updated 1 file. You can't delete 1 of the selected files."],
  ["attached attached", "Nothing to delete", "Selected files must be removed from their task or message first."],
  ["theirs theirs", "Nothing to delete", "You can't delete 2 of the selected files."],
  [
    "theirs attached attached",
    "Nothing to delete",
    "2 selected files must be removed from their task or message. You can't delete 1 of the selected files.",
  ],
])("asks about %s, and says why files stay", (kinds, title, outcome) =>
  expect(describeBulkDeletion(select(kinds))).toMatchObject({ title, outcome }),
);
