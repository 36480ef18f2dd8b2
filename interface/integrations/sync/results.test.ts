import { expect, it } from "vitest";
import { importResultMessage, syncResultMessage, unmatchedCategoriesMessage } from "./results";
import { asana } from "./tools/asana";
import { notion } from "./tools/notion";

const imported = (importedCount: number, skippedCount: number) =>
  importResultMessage(notion, { importedCount, skippedCount, truncated: false });

const synced = (counts: object) =>
  syncResultMessage(asana, { created: 0, updated: 0, archived: 0, conflicts: 0, truncated: false, ...counts });

it.each([
  ["Nothing to import.", imported(0, 0)],
  ["Nothing new to import. 3 rows were already in Tarnivex.", imported(0, 3)],
  ["Imported 1 task from Notion.", imported(1, 0)],
  ["Imported 12 tasks from Notion. Skipped 2 that were already there.", imported(12, 2)],
  ["Already up to date", synced({ truncated: true })],
  ["Synced: 2 new, 1 conflict", synced({ created: 2, conflicts: 1 })],
  ["Synced: 3 archived. Large project, the nightly sync covers the rest.", synced({ archived: 3, truncated: true })],
  [
    "No Tarnivex category named 1, 2, 3, 4, 5 and 2 more. Those tasks import without a category.",
    unmatchedCategoriesMessage(["1", "2", "3", "4", "5", "6", "7"]),
  ],
])("says: %s", (expected, message) => expect(message).toBe(expected));
