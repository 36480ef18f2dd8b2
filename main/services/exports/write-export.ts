import { writeFile } from "node:fs/promises";
import { readErrorMessage } from "@shared/errors/read-error";

/** The system's own code says nothing to the interface, which would take it for one of the service's. */
export async function writeExport(filePath: string, bytes: Uint8Array): Promise<void> {
  try {
    await writeFile(filePath, bytes);
  } catch (failure) {
    throw new Error(readErrorMessage(failure) ?? "", { cause: failure });
  }
}
