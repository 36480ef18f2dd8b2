import { renameSync, writeFileSync } from "node:fs";

/** A shell that is killed meanwhile leaves the old file, never half of the new one. Only its owner can read it. */
export function writeWhole(file: string, content: unknown): void {
  writeFileSync(`${file}.part`, JSON.stringify(content), { mode: 0o600 });
  renameSync(`${file}.part`, file);
}
