import { isServerUnreachableError } from "@shared/errors/connectivity";
import { retryLater } from "../../data/retry-later";

export const AUTOSAVE_DELAY_MS = 600;

/** How one text of a record is shown and saved. */
export interface AutosaveRules<Stored> {
  show(stored: Stored): string;
  /** What to store for a trimmed text. Answering `stored` saves nothing, as for an emptied title. */
  read(text: string, stored: Stored): Stored;
  /**
   * Answers what is stored afterwards. `expected` is what the typing started from.
   * When the user leaves, one may be asked for before the last is answered: it has to go on top of that one.
   */
  save(value: Stored, expected: Stored): Promise<Stored>;
  /** Someone else changed the text first: theirs is shown. */
  isConflict?(failure: unknown): boolean;
  /** Tells the user, and answers the words. `replacedText` is what they had typed, when a conflict takes it away. */
  report(failure: unknown, replacedText?: string): string;
  /** The pause in the typing after which it saves. */
  delayMs?: number;
}

interface AutosaveState {
  text: string;
  /** Also while the text waits for a pause in the typing. */
  isSaving: boolean;
  error: string | null;
}

interface FailedSave<Stored> {
  value: Stored;
  message: string;
}

export type Autosave<Stored> = ReturnType<typeof createAutosave<Stored>>;

/** A text that saves itself, one save at a time. What was typed and isn't stored yet is never overwritten. */
export function createAutosave<Stored>(initial: Stored, initialRules: AutosaveRules<Stored>) {
  const listeners = new Set<() => void>();
  let rules = initialRules;
  /** The newest value heard of. */
  let stored = initial;
  /** The value that the text started from, or that an own save has left since. */
  let base = initial;
  let text = rules.show(initial);
  let failed: FailedSave<Stored> | null = null;
  /** The saves since `base` that got no answer. Any of them may have arrived. */
  let unanswered: FailedSave<Stored>[] = [];
  /** Leaving a field, closing its pane and its going away come in one breath: one failure is enough for them. */
  let restUntil = 0;
  /** Until the next keystroke. The end of a save that is under way then brings neither text nor error back. */
  let isDiscarded = false;
  let running: Promise<void> | null = null;
  let lastSent = initial;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let state: AutosaveState = { text, isSaving: false, error: null };

  const says = (value: Stored) => text.trim() === rules.show(value).trim();
  const typedOver = (value: Stored) => (says(value) ? value : rules.read(text.trim(), value));
  const isUnsaved = () => typedOver(base) !== base;

  function publish() {
    const next = { text, isSaving: running !== null || isUnsaved(), error: failed?.message ?? null };
    if (next.text !== state.text || next.isSaving !== state.isSaving || next.error !== state.error) {
      state = next;
      for (const listener of listeners) {
        listener();
      }
    }
  }

  /** Blanks at the ends stay: the next word may be about to follow them. */
  function showStored() {
    base = stored;
    unanswered = [];
    if (!says(stored)) {
      text = rules.show(stored);
    }
  }

  /** `told`: the words of a failure that the user knows of already. */
  async function send(value: Stored, told?: string) {
    const [sentText, expected] = [text, base];
    failed = null;
    try {
      base = await rules.save(value, expected);
      unanswered = [];
      // Any other value is a later change, whose news overtook this answer.
      if (stored === expected || stored === value) {
        stored = base;
      }
      if (text === sentText || isDiscarded) {
        showStored();
      }
    } catch (failure) {
      if (isDiscarded) {
        return;
      }
      const [doubtful] = unanswered;
      if (isServerUnreachableError(failure)) {
        failed = { value, message: told ?? rules.report(failure) };
        unanswered.push(failed);
        retryLater();
      } else if (doubtful && rules.isConflict?.(failure)) {
        // Perhaps with an own save: the record's next reading tells.
        failed = doubtful;
      } else if (rules.isConflict?.(failure)) {
        failed = { value, message: rules.report(failure, text) };
        showStored();
      } else {
        failed = { value, message: rules.report(failure) };
      }
    }
  }

  function start(value: Stored, told?: string) {
    lastSent = value;
    const own = Promise.all([running, send(value, told)]).then(() => {
      running = running === own ? null : running;
      // Heard of between the end of the save and here.
      if (!running && stored !== base && !isUnsaved()) {
        showStored();
      }
      publish();
    });
    running = own;
    publish();
  }

  async function saveNow() {
    clearTimeout(timer);
    while (running) {
      await running;
    }
    if (isUnsaved() && Date.now() >= restUntil) {
      start(typedOver(base));
    }
    await running;
  }

  function schedule() {
    restUntil = 0;
    clearTimeout(timer);
    timer = setTimeout(saveNow, rules.delayMs ?? AUTOSAVE_DELAY_MS);
  }

  return {
    getState: () => state,
    subscribe(listener: () => void) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    isUnsaved,
    isShown: () => listeners.size > 0,
    setRules(next: AutosaveRules<Stored>) {
      rules = next;
    },
    type(typed: string) {
      text = typed;
      isDiscarded = false;
      if (!isUnsaved()) {
        failed = null;
      }
      schedule();
      publish();
    },
    /** The record was read anew, which is also the moment to try a failed save again. */
    follow(value: Stored) {
      if (value !== stored) {
        stored = value;
        if (running) {
          return;
        }
        if (!isUnsaved()) {
          showStored();
          failed = null;
        }
      }
      if (!running && value !== base) {
        if (says(value) || [failed, ...unanswered].some((save) => save?.value === value)) {
          // The save arrived, and only its answer was lost.
          base = value;
          failed = null;
          schedule();
        }
        unanswered = [];
      }
      if (failed && isUnsaved()) {
        schedule();
      }
      publish();
    },
    /** Ends when nothing is under way any more, whether it was saved or not. */
    async flush() {
      const left = text;
      await saveNow();
      if (text !== left || running) {
        return;
      }
      if (isUnsaved()) {
        restUntil = Date.now() + AUTOSAVE_DELAY_MS;
      } else {
        showStored();
        publish();
      }
    },
    /** The window or the account goes: there is no time to wait for an answer. */
    sendAtOnce() {
      clearTimeout(timer);
      const known = running ? lastSent : base;
      if (!isDiscarded && typedOver(known) !== known) {
        start(typedOver(known));
      }
    },
    /** Nobody has asked for it, so another failure of the same kind is no news. */
    retry() {
      if (failed && !running && isUnsaved()) {
        clearTimeout(timer);
        start(typedOver(base), failed.message);
      }
    },
    /** Gives up what is unsaved, as when its record is deleted. */
    discard() {
      clearTimeout(timer);
      isDiscarded = true;
      failed = null;
      showStored();
      publish();
    },
  };
}
