import { z } from "zod";
import { createStoredRecord } from "../stored-record";

const versionSchema = z.object({ version: z.string() });

/** Two notes to the next start: this version waits to be installed, and this one's installation has begun. */
export const downloadedFlag = createStoredRecord("update-downloaded.json", versionSchema);
export const installFlag = createStoredRecord("update-install.json", versionSchema);

/** Whether the window opens as one that is being updated. */
export const hasUpdateInstallFlag = (): boolean => installFlag.read() !== null;
