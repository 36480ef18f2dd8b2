import { createHash } from "node:crypto";
import { renameSync, rmSync, writeFileSync } from "node:fs";
import { rename, rm } from "node:fs/promises";
import { basename, dirname, join } from "node:path";

// Whenever the process ends, a file is the old one or the new one: that is made beside it and then takes its place.

const inWork = new Set<string>();

/** The same name each time, so that the next write takes away what a killed one has left. */
function partialFor(path: string): string {
  // The file's own name may be as long as a name can be.
  const stem = join(dirname(path), `.${createHash("sha256").update(basename(path)).digest("hex").slice(0, 16)}`);
  let count = 0;
  while (inWork.has(`${stem}-${count}.part`)) {
    count += 1;
  }
  return `${stem}-${count}.part`;
}

export function replaceFileSync(path: string, text: string, mode?: number): void {
  const partial = partialFor(path);
  try {
    rmSync(partial, { force: true });
    writeFileSync(partial, text, { flag: "wx", mode });
    renameSync(partial, path);
  } catch (failure) {
    rmSync(partial, { force: true });
    throw failure;
  }
}

/** `write` makes the new file at the place that it is given. */
export async function replaceFile(path: string, write: (partial: string) => Promise<void>): Promise<void> {
  const partial = partialFor(path);
  inWork.add(partial);
  try {
    await rm(partial, { force: true });
    await write(partial);
    await rename(partial, path);
  } catch (failure) {
    await rm(partial, { force: true });
    throw failure;
  } finally {
    inWork.delete(partial);
  }
}
