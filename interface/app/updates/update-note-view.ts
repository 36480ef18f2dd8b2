import { resolveDownloadEffectivePercent, type UpdateStatus } from "@shared/updates";
import { useSyncExternalStore } from "react";
import { formatDownloadProgressLabel, isDownloadProgressIndeterminate } from "./download-progress";

/** The key names what the user dismisses: a newer version, or another failure, is shown again. */
export type UpdateNoteView =
  | { kind: "available" | "ready"; key: string; version: string }
  | { kind: "downloading"; key: string; detail: string; percent: number; indeterminate: boolean }
  | { kind: "failed"; key: string };

const clampPercent = (percent: number) => (Number.isFinite(percent) ? Math.min(100, Math.max(0, percent)) : 0);

export function resolveUpdateNoteView(status: UpdateStatus): UpdateNoteView | null {
  switch (status.state) {
    case "available":
      return { kind: "available", key: `available:${status.version}`, version: status.version };
    case "downloaded":
      return { kind: "ready", key: `ready:${status.version}`, version: status.version };
    case "downloading": {
      const { transferred, total } = status;
      const percent = clampPercent(status.percent);
      return {
        kind: "downloading",
        key: "downloading",
        detail: formatDownloadProgressLabel(percent, transferred, total),
        percent: resolveDownloadEffectivePercent(percent, transferred, total),
        indeterminate: isDownloadProgressIndeterminate(percent, transferred, total),
      };
    }
    case "error":
      return status.source === "download"
        ? { kind: "failed", key: `failed:${status.checkedAt ?? status.message}` }
        : null;
    default:
      return null;
  }
}

let dismissedKey: string | null = null;
const listeners = new Set<() => void>();

/** Until the page is loaded again. */
export function dismissUpdateNote(key: string): void {
  dismissedKey = key;
  for (const listener of listeners) {
    listener();
  }
}

function subscribe(listener: () => void) {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

export const useDismissedUpdateNoteKey = (): string | null => useSyncExternalStore(subscribe, () => dismissedKey);
