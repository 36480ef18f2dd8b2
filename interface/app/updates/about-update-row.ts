import type { UpdatePreferences, UpdateStatus } from "@shared/updates";
import { resolveUpdateNoteView } from "./update-note-view";

export interface AboutUpdateRowView {
  description: string;
  tone: "default" | "ok" | "danger";
  action: "check" | "checking" | "download" | "restart" | "retry" | "none";
  progress: { percent: number; indeterminate: boolean } | null;
}

/** Formats a time as on the settings page, such as "5 minutes ago". */
type FormatRelative = (instant: string) => string;

const BASE_ROW = { tone: "default", action: "check", progress: null } as const;

const checkedSuffix = (checkedAt: string, formatRelative: FormatRelative) => {
  const phrase = formatRelative(checkedAt);
  return ` · checked ${phrase.charAt(0).toLowerCase()}${phrase.slice(1)}`;
};

/** The update row of the settings page. Without preferences it only depends on the status. */
export function resolveAboutUpdateRow(
  status: UpdateStatus,
  prefs: UpdatePreferences | null,
  formatRelative: FormatRelative,
): AboutUpdateRowView {
  if (prefs?.supported === false) {
    return { ...BASE_ROW, description: "Updates are off in development builds", action: "none" };
  }
  switch (status.state) {
    case "checking":
      return { ...BASE_ROW, description: "Checking for updates…", action: "checking" };
    case "available": {
      const suffix = checkedSuffix(status.checkedAt, formatRelative);
      return { ...BASE_ROW, description: `Tarnivex ${status.version} is available${suffix}`, action: "download" };
    }
    case "not-available": {
      const suffix = checkedSuffix(status.checkedAt, formatRelative);
      return { ...BASE_ROW, description: `You're up to date${suffix}`, tone: "ok" };
    }
    case "downloading":
      return resolveDownloadingRow(status);
    case "downloaded":
    case "installing": {
      const description = `${status.version} is ready. It installs when you restart.`;
      return { ...BASE_ROW, description, action: status.state === "downloaded" ? "restart" : "none" };
    }
    case "error": {
      const what = status.source === "download" ? "Couldn't download the update" : "Couldn't check for updates";
      const when = status.checkedAt ? ` · ${formatRelative(status.checkedAt).toLowerCase()}` : "";
      return { ...BASE_ROW, description: what + when, tone: "danger", action: "retry" };
    }
    default:
      return { ...BASE_ROW, description: "Updates are checked automatically" };
  }
}

function resolveDownloadingRow(status: UpdateStatus): AboutUpdateRowView {
  const view = resolveUpdateNoteView(status);
  if (view?.kind !== "downloading") {
    return { ...BASE_ROW, description: "Downloading…", action: "none" };
  }
  const { detail, percent, indeterminate } = view;
  return { ...BASE_ROW, description: detail, action: "none", progress: { percent, indeterminate } };
}
