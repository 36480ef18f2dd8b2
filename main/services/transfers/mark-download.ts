import { execFile } from "node:child_process";
import { writeFile } from "node:fs/promises";
import { promisify } from "node:util";

/** The system's own tool, because Node.js can't write extended attributes. */
const XATTR = "/usr/bin/xattr";

/** Marks a file as downloaded, as browsers do, so that the system asks before it starts a program. */
export async function markAsDownloaded(filePath: string): Promise<void> {
  try {
    if (process.platform === "win32") {
      await writeFile(`${filePath}:Zone.Identifier`, "[ZoneTransfer]\r\nZoneId=3\r\n");
    } else if (process.platform === "darwin") {
      const seconds = Math.floor(Date.now() / 1000).toString(16);
      await promisify(execFile)(XATTR, ["-w", "com.apple.quarantine", `0081;${seconds};Tarnivex;`, filePath]);
    }
  } catch {
    // Some disks can't store the mark. The download hasn't failed because of that.
  }
}
