import { type ReactNode, useState } from "react";
import { useAuth } from "../../auth/auth-context";
import { resolveErrorMessage } from "../../base/error-messages";
import type { ProductivityScope } from "../../core/teams/productivity-scope";
import { type ContextMenuItem, classNames, RowMenu, SyncStatusIndicator, useToast } from "../../kit";
import { useAutosave } from "../../kit/autosave/use-autosave";
import { LibraryDetailDescription, LibraryDetailTitle } from "../../kit/library/detail-editors";
import { canEditLibraryItem } from "./edit-rule";
import { isNotFound } from "./items";
import type { SharedItem } from "./sharing";
import { DESCRIPTIONS } from "./unsaved-texts";
import "./detail.css";

interface DetailItem extends SharedItem {
  id: string;
  title: string;
  description: string | null;
}

type TextPatch = Partial<Pick<DetailItem, "title" | "description">>;

/** The edits in place of one item, with one status for all of them. */
export function useLibraryDetailSave<Patch>(
  scope: ProductivityScope,
  item: DetailItem,
  update: (itemId: string, patch: Patch | TextPatch) => Promise<DetailItem>,
) {
  const { user } = useAuth();
  const { toast } = useToast();
  const [running, setRunning] = useState(0);
  const [error, setError] = useState<string | null>(null);

  const report = (failure: unknown) => {
    const message = resolveErrorMessage(failure, "Could not save changes.");
    toast.error(message);
    return message;
  };
  const send = (patch: Patch | TextPatch) => {
    setError(null);
    setRunning((count) => count + 1);
    return update(item.id, patch).finally(() => setRunning((count) => count - 1));
  };
  const description = useAutosave(DESCRIPTIONS, item, {
    show: (stored) => stored ?? "",
    read: (text) => text || null,
    save: async (text) => (await send({ description: text })).description,
    isConflict: isNotFound,
    report,
  });
  return {
    canEdit: canEditLibraryItem(item, scope.kind === "team" ? scope.callerRole : null, user?.id),
    save: (patch: Patch | TextPatch) => send(patch).catch((failure) => setError(report(failure))),
    description,
    isSaving: running > 0,
    saveError: error ?? description.error,
  };
}

interface LibraryDetailProps {
  item: DetailItem;
  editing: ReturnType<typeof useLibraryDetailSave<never>>;
  titlePlaceholder: string;
  complete: boolean;
  /** Before the title. */
  lead?: ReactNode;
  /** Before the menu's button. */
  action?: ReactNode;
  menuItems: readonly ContextMenuItem[];
  children: ReactNode;
}

/** The pane of a goal or a routine: its title and description, and what the kind adds below them. */
export function LibraryDetail({ item, editing, titlePlaceholder, complete, ...pane }: LibraryDetailProps) {
  const { canEdit, save } = editing;
  return (
    <article className={classNames("library-detail", complete && "library-detail--complete")} aria-label={item.title}>
      <header className="library-detail__head">
        {pane.lead}
        {canEdit ? (
          <>
            <LibraryDetailTitle value={item.title} placeholder={titlePlaceholder} onSave={(title) => save({ title })} />
            <SyncStatusIndicator isSaving={editing.isSaving} error={editing.saveError} />
          </>
        ) : (
          <h1 className="inline-title">{item.title}</h1>
        )}
        {pane.action}
        <RowMenu items={pane.menuItems} size="md" />
      </header>
      {canEdit ? (
        <LibraryDetailDescription autosave={editing.description} />
      ) : (
        item.description && <p className="inline-text">{item.description}</p>
      )}
      {pane.children}
    </article>
  );
}
