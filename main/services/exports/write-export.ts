import { writeFile } from "node:fs/promises";
import { readErrorMessage } from "@shared/errors/read-error";
import { replaceFile } from "../../base/replace-file";

/** Replaces the system's error code, which the interface would take for one of the service's. */
export async function writeExport(filePath: string, bytes: Uint8Array): Promise<void> {
  try {
    await replaceFile(filePath, (partial) => writeFile(partial, bytes, { flag: "wx" }));
  } catch (failure) {
    throw new Error(readErrorMessage(failure) ?? "", { cause: failure });
  }
}
