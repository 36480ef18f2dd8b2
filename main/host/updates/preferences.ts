import type { UpdatePreferences } from "@shared/updates";
import { app } from "electron";
import { z } from "zod";
import { createStoredRecord } from "../../base/stored-record";

const DEFAULT_PREFERENCES = { autoDownload: true };

const preferences = createStoredRecord("update-preferences.json", z.object({ autoDownload: z.boolean() }));

export const readAutoDownloadPreference = (): boolean => (preferences.read() ?? DEFAULT_PREFERENCES).autoDownload;

export const writeAutoDownloadPreference = (autoDownload: boolean): void => preferences.write({ autoDownload });

export const getUpdatePreferences = (): UpdatePreferences => ({
  autoDownload: readAutoDownloadPreference(),
  supported: app.isPackaged,
});
