import { z } from "zod";
import { createStoredRecord } from "../stored-record";

const versionSchema = z.object({ version: z.string() });

/** Notes for the next start: the version that was downloaded, and the version whose installation has begun. */
export const downloadedFlag = createStoredRecord("update-downloaded.json", versionSchema);
export const installFlag = createStoredRecord("update-install.json", versionSchema);

/** Whether an installation had begun when the client last quit. The window then opens with an "updating" screen. */
export const hasUpdateInstallFlag = (): boolean => installFlag.read() !== null;
