import { english } from "@shared/i18n/msg";
import type { ReactNode } from "react";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { SidebarNoteShell } from "../../kit/sidebar-note";
import { ProgressBar } from "../../kit/states/progress-bar";
import {
  dismissUpdateNote,
  resolveUpdateNoteView,
  type UpdateNoteView,
  useDismissedUpdateNoteKey,
} from "./update-note-view";
import { useClientUpdatePolicy } from "./use-client-update-policy";
import { useUpdateStatus } from "./use-update-status";

/** Shows a note about an update. Shows `fallback` if there is none or the user has dismissed it. */
export function UpdateSidebarNote({ fallback = null }: { fallback?: ReactNode }) {
  const { status, download, install } = useUpdateStatus();
  const dismissedKey = useDismissedUpdateNoteKey();
  const view = resolveUpdateNoteView(status);
  return view && view.key !== dismissedKey ? (
    <NoteContent view={view} download={download} install={install} />
  ) : (
    fallback
  );
}

interface NoteContentProps {
  view: UpdateNoteView;
  download: () => void;
  install: () => void;
}

function NoteContent({ view, download, install }: NoteContentProps) {
  const { t } = useTranslation();
  const dismiss = () => dismissUpdateNote(view.key);
  switch (view.kind) {
    case "available":
      return <AvailableNote version={view.version} download={download} dismiss={dismiss} />;
    case "downloading":
      return (
        <SidebarNoteShell icon="download" title={t("Downloading update")}>
          <p>
            <span aria-live="off">{view.detail}</span>
          </p>
          <ProgressBar label={t("Update download progress")} percent={view.indeterminate ? null : view.percent} />
        </SidebarNoteShell>
      );
    case "ready":
      return (
        <SidebarNoteShell icon="checkcircle" title={t("Restart to update")}>
          <p>{english(`${view.version} installs in under a minute.`)}</p>
          <Button size="sm" variant="primary" onClick={install}>
            {t("Restart now")}
          </Button>
          <Button size="sm" variant="ghost" onClick={dismiss}>
            {t("Later")}
          </Button>
        </SidebarNoteShell>
      );
    case "failed":
      return (
        <SidebarNoteShell icon="info" title={t("Update didn't download")} onDismiss={dismiss}>
          <p>{view.hint}</p>
          <Button size="sm" onClick={download}>
            {t("Try again")}
          </Button>
        </SidebarNoteShell>
      );
  }
}

interface AvailableNoteProps {
  version: string;
  download: () => void;
  dismiss: () => void;
}

function AvailableNote({ version, download, dismiss }: AvailableNoteProps) {
  const { t } = useTranslation();
  const policy = useClientUpdatePolicy();
  const isImportant = policy?.level === "recommended";
  return (
    <SidebarNoteShell
      icon={isImportant ? "info" : "download"}
      title={
        isImportant
          ? t("Important update: Tarnivex {{version}}", { version })
          : t("Tarnivex {{version}} is available", { version })
      }
      onDismiss={dismiss}
    >
      <p>
        {isImportant
          ? (policy.message ?? t("Please download this update soon."))
          : english("Downloads in the background.")}
      </p>
      <Button size="sm" variant={isImportant ? "primary" : "secondary"} onClick={download}>
        {t("Download")}
      </Button>
    </SidebarNoteShell>
  );
}
