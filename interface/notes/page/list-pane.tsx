import { msg } from "@shared/i18n/msg";
import {
  type FocusEvent,
  type MouseEvent,
  type ReactNode,
  type RefObject,
  useId,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from "react";
import { flushSync } from "react-dom";
import { useTranslation } from "../../base/i18n";
import { classNames } from "../../kit/class-names";
import { useTimeZone } from "../../kit/dates/use-time-zone";
import { useTodayKey } from "../../kit/dates/use-today-key";
import { ListSearchField } from "../../kit/fields/list-search-field";
import { useSpokenHits } from "../../kit/fields/use-spoken-hits";
import { SectionHead } from "../../kit/page/section-head";
import { BulkActionBar } from "../../kit/rows/bulk-action-bar";
import { ListSelectionCheckbox } from "../../kit/rows/list-selection-checkbox";
import { rowDescription } from "../../kit/rows/row-button";
import { RowTitleContext } from "../../kit/rows/row-title";
import { type ListSelection, readListSelectionModifiers, useListSelection } from "../../kit/rows/selection";
import { useFocusListKeyboard } from "../../kit/rows/use-focus-list-keyboard";
import { WindowedList } from "../../kit/rows/windowed-list";
import { EmptyState, IllustratedEmpty } from "../../kit/states/empty-state";
import { isEmptyUntitledNote } from "../store/note-text";
import { editKeyOf, type StoredNote } from "../store/texts";
import { filterNotesByQuery, formatNoteListSubtitle, groupNotes, type NotePlacement } from "./note-groups";
import { NoteMenuButton, type OpenNoteMenu } from "./note-menu";
import "./list-pane.css";

const GROUP_LABELS = { pinned: msg("Pinned", { context: "notes" }), week: msg("This week"), earlier: msg("Earlier") };

const rowKeyOf = ({ id }: StoredNote) => editKeyOf(id);

interface NotesListPaneProps<Item> {
  notes: readonly Item[];
  selectedId: string | undefined;
  /** The highlighted note: the selected one, or the one that a question is about. */
  markedId: string | undefined;
  /** Whether a note is new and not stored yet. It can't be selected for deleting then. */
  isDraft: (note: Item) => boolean;
  /** The title of the open note as it is being typed. */
  titleOverride: string | null;
  onSelect: (id: string) => void;
  /** Without it, notes have no menu. */
  onOpenMenu: OpenNoteMenu<Item> | undefined;
  /** Without it, notes can't be selected. */
  onBulkDelete?: (ids: string[]) => void;
  resizeHandle: ReactNode;
}

export function NotesListPane<Item extends StoredNote>(props: NotesListPaneProps<Item>) {
  const { notes, selectedId, markedId, isDraft, titleOverride, onSelect, onOpenMenu, onBulkDelete } = props;
  const { t } = useTranslation();
  const [query, setQuery] = useState("");
  const [today, timeZone] = [useTodayKey(), useTimeZone()];
  // biome-ignore lint/correctness/useExhaustiveDependencies: the groups and the rows' days depend on the day and the time zone
  const groups = useMemo(() => groupNotes(filterNotesByQuery(notes, query)), [notes, query, today, timeZone]);
  const visibleNotes = useMemo(() => groups.flatMap((group) => group.notes), [groups]);
  useSpokenHits(query, visibleNotes.length);
  // Only visible notes, in the order on screen. Selecting a range must not include hidden ones.
  const selection = useListSelection({ orderedIds: visibleNotes.filter((note) => !isDraft(note)).map(({ id }) => id) });
  const listRef = useRef<HTMLDivElement>(null);
  const { handleListKeyDown } = useFocusListKeyboard({
    itemIds: visibleNotes.map(({ id }) => id),
    listRef,
    onSelect,
    rowSelector: "[data-note-id]",
    idDataAttribute: "noteId",
  });
  const focusProps = useFocusFollowsRow(listRef);

  const renderRow = (note: Item, placement: NotePlacement) => (
    <NotesListItemRow
      note={note}
      title={(note.id === selectedId ? titleOverride : null) ?? note.title}
      placement={placement}
      selected={note.id === markedId}
      selection={onBulkDelete && !isDraft(note) ? selection : undefined}
      onSelect={() => onSelect(note.id)}
      onOpenMenu={onOpenMenu && ((event) => onOpenMenu(event, note))}
    />
  );

  return (
    <aside className="notes-list" aria-label={t("Notes list")}>
      <ListSearchField
        quiet
        value={query}
        onChange={setQuery}
        placeholder={t("Search notes")}
        aria-label={t("Search notes")}
      />
      <BulkActionBar
        count={selection.selectedCount}
        onClear={selection.clear}
        actions={[
          {
            id: "delete",
            label: t("Delete"),
            variant: "danger",
            onClick: () => onBulkDelete?.(selection.selectedArray),
          },
        ]}
      />
      {/* biome-ignore lint/a11y/noStaticElementInteractions: it only handles key presses in its rows */}
      <div ref={listRef} className="notes-list__groups" onKeyDown={handleListKeyDown} {...focusProps}>
        {notes.length === 0 ? (
          <IllustratedEmpty
            compact
            icon="note"
            title={t("No notes yet")}
            hint={t("Capture ideas, meeting notes, and drafts here.")}
          />
        ) : (
          groups.length === 0 && (
            <EmptyState compact title={t("No matching notes")} hint={t("Try a different search term.")} />
          )
        )}
        {groups.map(({ placement, notes: rows }) => (
          <div key={placement}>
            <SectionHead title={t(GROUP_LABELS[placement], { context: "notes" })} />
            <WindowedList
              items={rows}
              getId={rowKeyOf}
              label={t(GROUP_LABELS[placement], { context: "notes" })}
              renderItem={(note) => renderRow(note, placement)}
            />
          </div>
        ))}
      </div>
      {props.resizeHandle}
    </aside>
  );
}

/**
 * Saving or pinning a note may move its row to another group. The row is then mounted anew and would lose the focus.
 */
function useFocusFollowsRow(listRef: RefObject<HTMLElement | null>) {
  const focused = useRef<Element | null>(null);
  useLayoutEffect(() => {
    const row = focused.current;
    if (row && !row.isConnected) {
      focused.current = null;
      if (document.activeElement === document.body) {
        const id = row.querySelector("[data-note-id]")?.getAttribute("data-note-id");
        listRef.current?.querySelector<HTMLElement>(`[data-note-id="${id}"]`)?.focus({ preventScroll: true });
      }
    }
  });
  return {
    onFocus({ target }: FocusEvent) {
      focused.current = target.closest(".note-row");
    },
  };
}

interface NotesListItemRowProps {
  note: StoredNote;
  title: string;
  placement: NotePlacement;
  selected: boolean;
  selection: ListSelection | undefined;
  onSelect: () => void;
  onOpenMenu: ((event: MouseEvent<HTMLElement>) => void) | undefined;
}

function NotesListItemRow({
  note,
  title,
  placement,
  selected,
  selection,
  onSelect,
  onOpenMenu,
}: NotesListItemRowProps) {
  const { t } = useTranslation();
  const titleId = useId();
  const isBulkSelected = selection?.isSelected(note.id) ?? false;

  function press(event: MouseEvent) {
    const { multi, range } = readListSelectionModifiers(event);
    if (selection?.isSelectionActive || multi || range) {
      selection?.handlePointerSelect(note.id, event);
      return;
    }
    const panes = event.currentTarget.closest(".notes-panes");
    flushSync(onSelect);
    const field = panes?.querySelector<HTMLInputElement>("input.inline-title");
    if (field && isEmptyUntitledNote({ ...note, title: field.value })) {
      field.focus();
      field.select();
    }
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: its button has the same menu
    <div
      className={classNames(
        "rd-row rd-row--tall note-row",
        selected && "rd-row--selected",
        isBulkSelected && "note-row--bulk-selected",
      )}
      onContextMenu={onOpenMenu}
    >
      {selection?.isSelectionActive && (
        <ListSelectionCheckbox
          checked={isBulkSelected}
          titleId={titleId}
          ariaLabel={title ? t("Select {{title}}", { title }) : t("Select note")}
          onToggle={() => selection.handleCheckboxToggle(note.id)}
        />
      )}
      <button
        type="button"
        className="rd-row__title"
        data-opens
        data-note-id={note.id}
        aria-current={selected}
        aria-describedby={rowDescription(titleId, { selected: isBulkSelected })}
        onClick={press}
      >
        <span id={titleId}>{title || t("Untitled note")}</span>
        <small>{formatNoteListSubtitle(note, placement)}</small>
      </button>
      {onOpenMenu && (
        <RowTitleContext value={titleId}>
          <NoteMenuButton size="sm" className="note-row__more" onClick={onOpenMenu} />
        </RowTitleContext>
      )}
    </div>
  );
}
