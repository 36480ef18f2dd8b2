import { renameSync, writeFileSync } from "node:fs";

/** Writes a file completely or not at all, even if the process is killed. Only the user can read it. */
export function writeWhole(file: string, content: unknown): void {
  writeFileSync(`${file}.part`, JSON.stringify(content), { mode: 0o600 });
  renameSync(`${file}.part`, file);
}
