import { createClientId } from "@shared/productivity/client-id";
import { type RefObject, useLayoutEffect, useRef, useSyncExternalStore } from "react";
import { createBus } from "../base/bus";
import { registerClearableCache, registerTeamCache } from "./client-caches";
import { type Draft, readDraft, useDraftText, writeDraft } from "./drafts";
import { registerUnsavedWork } from "./pending-writes";

/** Entries that couldn't be saved, by field, oldest first. They wait until their field is empty. */
const waiting = new Map<string, readonly string[]>();
/** The entry that came back into each field, until the user changes it. */
const cameBack = new Map<string, string>();
/** The ids of entries that couldn't be saved, by field and text. */
const failedIds = new Map<string, string>();
const changes = createBus();
registerClearableCache(() => {
  waiting.clear();
  failedIds.clear();
  cameBack.clear();
  changes.notify();
});
registerTeamCache((teamId) => {
  for (const key of [...waiting.keys()].filter((key) => key.includes(teamId))) {
    setWaiting(key, []);
  }
});
registerUnsavedWork(() => waiting.size > 0);

function setWaiting(key: string, entries: readonly string[]) {
  if (entries.length > 0) {
    waiting.set(key, entries);
  } else {
    waiting.delete(key);
  }
  changes.notify();
}

/** Puts an entry that couldn't be saved back into its field, once nothing else is typed there. */
export function giveEntryBack(key: string, entry: string, id?: string): void {
  if (id) {
    failedIds.set(JSON.stringify([key, entry]), id);
  }
  setWaiting(key, [...(waiting.get(key) ?? []), entry]);
}

/**
 * The id for a new item of a list. An entry that couldn't be saved keeps its first id, because the service may have
 * stored it all the same.
 */
export function takeEntryId(key: string, entry: string): string {
  const attempt = JSON.stringify([key, entry]);
  const id = failedIds.get(attempt) ?? createClientId();
  failedIds.delete(attempt);
  return id;
}

/** What is typed in a field, and what waits for it. */
export const readEntries = (key: string): string[] =>
  [...(waiting.get(key) ?? []), readDraft(key)].filter((entry) => entry !== "");

/** Returns what is typed in a field, and empties it. */
export function takeEntry(key: string): string {
  const entry = readDraft(key).trim();
  cameBack.delete(key);
  writeDraft(key, "");
  return entry;
}

/** For a field whose record is gone. Its entries would otherwise count as unsaved work. */
export function forgetEntries(key: string): void {
  if (readEntries(key).length > 0) {
    setWaiting(key, []);
    writeDraft(key, "");
  }
}

const useNextWaiting = (key: string) => useSyncExternalStore(changes.subscribe, () => waiting.get(key)?.[0]);

export function useHasEntries(key: string): boolean {
  const next = useNextWaiting(key);
  return useDraftText(key) !== "" || next !== undefined;
}

/** Whether a text was replaced as a whole. An edit leaves its first or its last half. */
export function isReplaced(before: string, after: string): boolean {
  const half = Math.ceil(before.length / 2);
  return after !== "" && !after.startsWith(before.slice(0, half)) && !after.endsWith(before.slice(-half));
}

/**
 * The text of a field that takes one entry after another without waiting for the service. An entry comes back selected:
 * whoever is just typing the next one replaces it, and it waits again.
 */
export function useEntryDraft(key: string): Required<Draft> {
  const text = useDraftText(key);
  const next = useNextWaiting(key);
  const input: RefObject<HTMLInputElement | null> = useRef(null);
  useLayoutEffect(() => {
    if (text === "" && next !== undefined) {
      setWaiting(key, waiting.get(key)?.slice(1) ?? []);
      cameBack.set(key, next);
      writeDraft(key, next);
    } else if (text !== "" && text === cameBack.get(key) && input.current === document.activeElement) {
      // In a browser, selecting also moves the focus. The user may be typing elsewhere by now.
      input.current?.select();
    }
  }, [key, text, next]);

  function setText(typed: string) {
    const before = cameBack.get(key);
    cameBack.delete(key);
    writeDraft(key, typed);
    if (before !== undefined && isReplaced(before, typed)) {
      giveEntryBack(key, before);
    }
  }
  return [text, setText, input];
}
