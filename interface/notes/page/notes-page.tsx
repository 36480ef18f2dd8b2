import { useEffect, useMemo } from "react";
import { useTranslation } from "../../base/i18n";
import { inSentence } from "../../base/in-sentence";
import { useLifeContext } from "../../data/life-context";
import { useProductivityCreateFromUrl, useProductivityEditFromUrl } from "../../kit/library/address-requests";
import { PageShell } from "../../kit/page/page-shell";
import { NoteAttachments } from "../panel/attachments";
import { PersonalNoteBody } from "../panel/personal-note-body";
import { useTeammateMentionScope } from "../panel/teammates";
import { dropEmptyNoteDrafts, openNoteDraft, useNoteDrafts } from "../store/draft";
import { isEmptyUntitledNote } from "../store/note-text";
import { personalNotes } from "../store/personal-notes";
import { editKeyOf } from "../store/texts";
import { CREATE_FAILED, useNotesStore } from "../store/use-notes-store";
import { NotesScreen } from "./notes-screen";

const NOTE_TITLE_LIMIT = 200;
const NOTE_PARAM = "note";

export function NotesPage() {
  const { t } = useTranslation();
  const { context, label } = useLifeContext();
  const workspace = inSentence(label);
  const store = useNotesStore(personalNotes, context);
  const { selectedKey, setSelectedId } = store;
  const teammates = useTeammateMentionScope();
  const drafts = useNoteDrafts();
  useEffect(() => dropEmptyNoteDrafts, []);

  // Leaves out empty notes, except for the open one and those with files.
  const notes = useMemo(
    () => [
      ...drafts.map(({ note, describe }) => (note.id === selectedKey ? note : describe())),
      ...store.notes.filter(
        (note) => note.attachments.length > 0 || editKeyOf(note.id) === selectedKey || !isEmptyUntitledNote(note),
      ),
    ],
    [drafts, store.notes, selectedKey],
  );

  function createNote() {
    // If an empty new note is already open, it is replaced, so that its title gets the focus again.
    setSelectedId(openNoteDraft(context));
  }
  useProductivityCreateFromUrl(createNote);
  useProductivityEditFromUrl({
    param: NOTE_PARAM,
    parseId: (params) => params.get(NOTE_PARAM),
    items: notes,
    isLoading: store.isLoading,
    openEdit: ({ id }) => setSelectedId(id),
    closeEdit: () => setSelectedId(null),
  });

  return (
    <PageShell tier="full" className="split-page">
      <NotesScreen
        store={store}
        notes={notes}
        texts={{
          heading: t("Notes"),
          loading: t("Loading {{workspace}} notes", { workspace }),
          editor: t("Note editor"),
          zeroTitle: t("No notes yet"),
          zeroHint: t("Rich-text notes for your {{workspace}}.", { workspace }),
        }}
        titleLimit={NOTE_TITLE_LIMIT}
        withBulkDelete
        onCreate={createNote}
        buildCopy={(copy) => copy}
        drafts={drafts.map((draft) => ({
          id: draft.note.id,
          draft,
          save: (field, text) => store.trackSave(draft.save(field, text, context), CREATE_FAILED),
          discard() {
            draft.discard();
            store.clearError();
            if (draft.note.id === selectedKey) {
              setSelectedId(null);
            }
          },
        }))}
        renderBody={(body) => <PersonalNoteBody {...body} teammates={teammates} />}
        renderAttachments={(note, ref) => <NoteAttachments note={note} ref={ref} />}
      />
    </PageShell>
  );
}
