import { msg } from "@shared/i18n/msg";
import { isDriveTeamFile, type TeamFile } from "@shared/teams/files";
import { useState } from "react";
import { resolveErrorMessage } from "../../../base/error-messages";
import { t } from "../../../base/i18n";
import { useToast } from "../../../kit";

/** A linked file lies in its drive, and its address is somebody else's: it is never fetched. */
export const isDownloadable = (file: TeamFile): boolean => !isDriveTeamFile(file);

/** Saves files one after another, each where the user says. */
export function useFileDownloads() {
  const { toast } = useToast();
  const [isDownloading, setDownloading] = useState(false);
  return {
    isDownloading,
    /** Answers whether none has failed. A declined place to save is no failure. */
    async download(files: readonly TeamFile[]): Promise<boolean> {
      let saved = 0;
      setDownloading(true);
      try {
        for (const { url, name } of files) {
          const answer = await window.teamFiles.download(url, name);
          saved += answer.saved ? 1 : 0;
        }
      } catch (failure) {
        const fallback = files.length === 1 ? msg("Could not download file") : msg("Could not download files");
        toast.error(resolveErrorMessage(failure, fallback));
        return false;
      } finally {
        setDownloading(false);
      }
      if (saved > 0) {
        toast.success(saved === 1 ? t("Download complete") : `${saved} downloads complete`);
      }
      return true;
    },
  };
}
