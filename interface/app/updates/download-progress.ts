import { resolveDownloadEffectivePercent } from "@shared/updates";
import { t } from "../../base/i18n";

const KIB = 1024;
const MIB = KIB * KIB;

/** Shows a decimal from megabytes on, so that the number visibly changes. */
export function formatDownloadBytes(bytes: number): string {
  if (bytes >= MIB) {
    return `${(bytes / MIB).toFixed(1)} MB`;
  }
  return bytes >= KIB ? `${(bytes / KIB).toFixed(0)} KB` : `${bytes} B`;
}

/** In these functions, 0 bytes means that the size isn't known yet. */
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
