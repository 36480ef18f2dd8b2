import { readFileSync, rmSync } from "node:fs";
import { join } from "node:path";
import { app } from "electron";
import type { z } from "zod";
import { replaceFileSync } from "./replace-file";

export interface StoredRecord<Rec> {
  /** Null when there is none. A damaged one is worth no more. */
  read(): Rec | null;
  /** A full or read-only disk stops nobody: what can't be kept holds for this run at most. */
  write(record: Rec): void;
  remove(): void;
}

/** A small record in a file of its own, for the next start. */
export function createStoredRecord<Rec>(name: string, schema: z.ZodType<Rec>): StoredRecord<Rec> {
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
