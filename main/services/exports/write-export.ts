import { writeFile } from "node:fs/promises";
import { replaceFile } from "../../base/replace-file";

export const writeExport = (filePath: string, bytes: Uint8Array): Promise<void> =>
  replaceFile(filePath, (partial) => writeFile(partial, bytes, { flag: "wx" }));
