import type { MouseEvent, ReactNode } from "react";
import { useTranslation } from "../../base/i18n";
import { Tooltip } from "../../kit/floating/tooltip";
import { IconButton } from "../../kit/icon-button";
import { PageHeader } from "../../kit/page/page-header";
import { RdIcon } from "../../kit/rd-icon";
import { SyncStatusIndicator } from "../../kit/states/sync-status-indicator";
import { richTextCode } from "../editor/lazy-editor";
import type { EditorBridge } from "../editor/rich-text-editor";
import { NoteMenuButton } from "./note-menu";
import "./header.css";

/** The parts of the open note that the window bar shows, once its editor is loaded. */
interface OpenNoteBar extends EditorBridge {
  isSaving: boolean;
  error: string | null;
  onOpenMenu: (event: MouseEvent<HTMLElement>) => void;
}

interface NotesPageHeaderProps {
  heading: string;
  /** Shown instead of the heading, which screen readers still read. */
  leadControl?: ReactNode;
  noteCount: number;
  showListPane: boolean;
  listPaneWidth: number;
  onCreate: (() => void) | undefined;
  isCreating: boolean;
  openNote: OpenNoteBar | null;
}

export function NotesPageHeader(props: NotesPageHeaderProps) {
  const { heading, leadControl, noteCount, showListPane, listPaneWidth, onCreate, isCreating, openNote } = props;
  const { t } = useTranslation();
  const Toolbar = richTextCode.loaded?.RichTextEditorToolbar;
  const width = `calc(min(${listPaneWidth}px, var(--notes-list-max, 100vw)) - var(--space-6))`;
  return (
    <PageHeader
      title={heading}
      leading={leadControl}
      className={leadControl ? "sr" : undefined}
      meta={showListPane && noteCount}
      lead={showListPane ? { width, seam: true } : undefined}
      afterTitle={
        showListPane &&
        onCreate && (
          <Tooltip className="notes-bar__create" content={t("New note")}>
            <IconButton icon="compose" label={t("New note")} size="md" loading={isCreating} onClick={onCreate} />
          </Tooltip>
        )
      }
      actions={
        openNote &&
        Toolbar && (
          <>
            <Toolbar className="notes-bar__tools" editor={openNote.editor} onToggleLink={openNote.openLinkDialog} />
            <NotesWindowBarSaved isSaving={openNote.isSaving} error={openNote.error} />
            <NoteMenuButton onClick={openNote.onOpenMenu} />
          </>
        )
      }
    />
  );
}

function NotesWindowBarSaved({ isSaving, error }: Pick<OpenNoteBar, "isSaving" | "error">) {
  const { t } = useTranslation();
  return (
    <span className="notes-saved">
      <SyncStatusIndicator isSaving={isSaving} error={error} />
      {!isSaving && !error && (
        <>
          <RdIcon name="check" size="sm" />
          {t("Saved")}
        </>
      )}
    </span>
  );
}
