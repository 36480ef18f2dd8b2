import { readFileSync, rmSync } from "node:fs";
import { join } from "node:path";
import { app } from "electron";
import { replaceFileSync } from "./replace-file";

export interface StoredRecord<Rec> {
  /** Null if there is no record or it can't be read. */
  read(): Rec | null;
  /** Never throws. If the disk is full or read-only, the next start doesn't have the record. */
  write(record: Rec): void;
  remove(): void;
}

/**
 * A small record that is stored in a file of its own and read at the next start. A record that is read before the
 * window opens has a hand-written `parse`, since loading the schema library would delay that window.
 */
export function createStoredRecord<Rec>(name: string, schema: { parse(value: unknown): Rec }): StoredRecord<Rec> {
  const file = () => join(app.getPath("userData"), name);
  const attempt = (what: string, change: () => void) => {
    try {
      change();
    } catch (failure) {
      console.warn(`[host] Could not ${what} ${name}.`, failure);
    }
  };
  return {
    read() {
      try {
        return schema.parse(JSON.parse(readFileSync(file(), "utf8")));
      } catch {
        return null;
      }
    },
    write: (record) => attempt("save", () => replaceFileSync(file(), JSON.stringify(record))),
    remove: () => attempt("remove", () => rmSync(file(), { force: true })),
  };
}
