import { resolveDownloadEffectivePercent } from "@shared/updates";
import { t } from "../../base/i18n";

const KIB = 1024;
const MIB = KIB * KIB;

/** As a download counts: from megabytes on with a decimal, so that it visibly moves. */
export function formatDownloadBytes(bytes: number): string {
  if (bytes >= MIB) {
    return `${(bytes / MIB).toFixed(1)} MB`;
  }
  return bytes >= KIB ? `${(bytes / KIB).toFixed(0)} KB` : `${bytes} B`;
}

/** Here and below: what a "downloading" status tells, with 0 for bytes that nobody has counted yet. */
export const isDownloadProgressIndeterminate = (percent: number, transferred: number, total: number): boolean =>
  resolveDownloadEffectivePercent(percent, transferred, total) <= 0 && transferred <= 0;

export function formatDownloadProgressLabel(percent: number, transferred: number, total: number): string {
  const reached = Math.round(resolveDownloadEffectivePercent(percent, transferred, total));
  if (transferred > 0 && total > 0) {
    return `${reached}% (${formatDownloadBytes(transferred)} of ${formatDownloadBytes(total)})`;
  }
  if (reached > 0) {
    return `${reached}% downloaded`;
  }
  if (transferred > 0) {
    return `${formatDownloadBytes(transferred)} downloaded`;
  }
  return total > 0 || percent > 0 ? t("Downloading…") : t("Connecting to update server…");
}
