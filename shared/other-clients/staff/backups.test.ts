/*
 * Checks which archive names a restore request accepts, including names that try to leave the
 * backup folder.
 */
import { expect, it } from "vitest";
import { staffBackupRestoreRequestSchema } from "./backups";

it.each([
  ["base-2026-03-12.tar.gz", true],
  ["base-.tar.gz", false],
  ["other-1.tar.gz", false],
  ["base-/../../x.tar.gz", false],
  ["base-\\..\\x.tar.gz", false],
])("allows restoring the backup %s: %s", (postgresArchive, expected) => {
  // The username is valid in each case, so the archive name alone decides the result.
  const request = { postgresArchive, usernameConfirm: "mara" };
  expect(staffBackupRestoreRequestSchema.safeParse(request).success).toBe(expected);
});
