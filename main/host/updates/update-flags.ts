import { readField } from "@shared/common/read-field";
import { createStoredRecord } from "../../base/stored-record";

const versionRecord = {
  parse(value: unknown) {
    const version = readField(value, "version");
    if (typeof version !== "string") {
      throw new Error("No version");
    }
    return { version };
  },
};

/** Notes for the next start: the version that was downloaded, and the version whose installation has begun. */
export const downloadedFlag = createStoredRecord("update-downloaded.json", versionRecord);
export const installFlag = createStoredRecord("update-install.json", versionRecord);

/** Whether an installation had begun when the client last quit. The window then opens with an "updating" screen. */
export const hasUpdateInstallFlag = (): boolean => installFlag.read() !== null;
