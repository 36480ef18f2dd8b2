import type { LifeContext } from "@shared/common/life-context";
import { createClientId } from "@shared/productivity/client-id";
import type { Note } from "@shared/productivity/notes";
import { createStateCell, useStateCell } from "../../base/state-cell";
import { registerClearableCache } from "../../data/client-caches";
import { makeOnce } from "../../data/lost-answers";
import { trackWrite } from "../../data/pending-writes";
import { refuseInOtherAccount, watchAccount } from "../../data/write-queue";
import { EMPTY_BODY, isEmptyUntitledNote, UNTITLED_NOTE } from "./note-text";
import { type NewNote, notesListCache, personalNotes } from "./personal-notes";
import { discardNoteTexts, type NoteTexts, noteBodyField, noteTitleField, setEditKey } from "./texts";

const LOCAL_NOTE_USER_ID = "00000000-0000-4000-8000-000000000000";

function buildLocalNoteDraft(lifeContext: LifeContext): Note {
  const now = new Date().toISOString();
  return {
    id: createClientId(),
    userId: LOCAL_NOTE_USER_ID,
    lifeContext,
    title: "",
    bodyHtml: EMPTY_BODY,
    pinned: false,
    position: 0,
    attachments: [],
    createdAt: now,
    updatedAt: now,
  };
}

export type NoteDraft = ReturnType<typeof createDraft>;

/**
 * The new notes that aren't stored yet, newest first. Kept outside the page, so that they are there when the user
 * returns.
 */
const current = createStateCell<{ drafts: readonly NoteDraft[] }>({ drafts: [] });
registerClearableCache(() => current.set({ drafts: [] }));

export const useNoteDrafts = (): readonly NoteDraft[] => useStateCell(current).drafts;

/** Opens a new note and returns its id. Others that have a text go on being saved. */
export function openNoteDraft(lifeContext: LifeContext): string {
  dropEmptyNoteDrafts();
  const draft = createDraft(lifeContext);
  current.set({ drafts: [draft, ...current.get().drafts] });
  return draft.note.id;
}

export function dropEmptyNoteDrafts(): void {
  for (const draft of current.get().drafts.filter(({ isEmpty }) => isEmpty())) {
    draft.discard();
  }
}

/** A new note that is stored once something is typed. */
function createDraft(openedIn: LifeContext) {
  const note = buildLocalNoteDraft(openedIn);
  const key = note.id;
  const typed: NoteTexts = { title: note.title, bodyHtml: note.bodyHtml };
  const isSameAccount = watchAccount();
  /** Every request that tried to create the note. One without an answer may have worked. */
  const sent: (NewNote & { lifeContext: LifeContext })[] = [];
  let storing: Promise<Note> | null = null;

  const leave = () => current.set({ drafts: current.get().drafts.filter((draft) => draft.note !== note) });

  async function findMade(isNew: (made: Note) => boolean) {
    const { notes } = await window.notes.list({ lifeContext: sent[0]?.lifeContext ?? openedIn });
    const wasSent = (made: Note) =>
      sent.some(({ title, bodyHtml }) => made.title === title && made.bodyHtml === bodyHtml);
    return notes.find((made) => isNew(made) && wasSent(made));
  }

  /** Sends both texts together, because a closing window has no time for a second request. */
  async function store(lifeContext: LifeContext): Promise<Note> {
    const payload = {
      title: typed.title.trim() || UNTITLED_NOTE,
      bodyHtml: typed.bodyHtml,
      pinned: false,
      position: 0,
    };
    const make = () =>
      makeOnce({
        key,
        isOnlyKey: true,
        known: notesListCache.peek(lifeContext) ?? [],
        findMade,
        send() {
          sent.push({ ...payload, lifeContext });
          return window.notes.create({ ...payload, lifeContext });
        },
      });
    try {
      const made = await personalNotes.createNote(lifeContext, payload, make);
      setEditKey(made.id, key);
      leave();
      return made;
    } catch (failure) {
      storing = null;
      throw failure;
    }
  }

  /** Creates the note with the first change. Later changes are sent as updates. */
  async function save(field: keyof NoteTexts, text: string, activeContext: LifeContext): Promise<Note> {
    // A second attempt uses the same life context as the first.
    if (!storing) {
      storing = store(sent[0]?.lifeContext ?? activeContext);
      // The request contains both texts. Without a save of its own, the other would look like somebody else's later.
      (field === "title" ? noteBodyField : noteTitleField).kept.get(key)?.sendAtOnce();
    }
    const made = await storing;
    refuseInOtherAccount(isSameAccount);
    const stored = notesListCache.peek(made.lifeContext)?.find(({ id }) => id === made.id) ?? made;
    return stored[field] === text ? stored : personalNotes.updateNote(made.lifeContext, made.id, { [field]: text });
  }

  return {
    /** The note as the service knows it: without any text. */
    note,
    /** The note as it is typed so far, for the list. */
    describe: (): Note => ({ ...note, ...typed }),
    type: (texts: Partial<NoteTexts>) => void Object.assign(typed, texts),
    isEmpty: () => storing === null && isEmptyUntitledNote(typed),

    /** Leaving waits for the creation and the update. */
    save: (...what: Parameters<typeof save>) => trackWrite(save(...what)),

    discard() {
      discardNoteTexts(note.id);
      leave();
      // The request can't be stopped any more, so delete the note afterwards. If that fails, the note appears in the
      // list.
      storing
        ?.then((made) => (isSameAccount() ? personalNotes.deleteNote(made.lifeContext, made.id) : undefined))
        .catch(() => {});
    },
  };
}
