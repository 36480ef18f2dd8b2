import { useSyncExternalStore } from "react";
import { createBus } from "../base/bus";
import { registerClearableCache } from "./client-caches";
import { registerUnsavedWork } from "./pending-writes";

/** For a control whose owner keeps what is being typed into it. */
export type Draft = readonly [text: string, setText: (text: string) => void];

/** What was typed into a field and not sent. It waits here for the field to be shown again, until the account changes. */
const drafts = new Map<string, string>();
const changes = createBus();
registerClearableCache(() => {
  drafts.clear();
  changes.notify();
});
registerUnsavedWork(() => drafts.size > 0);

export const readDraft = (key: string): string => drafts.get(key) ?? "";

export function writeDraft(key: string, text: string): void {
  if (text.trim()) {
    drafts.set(key, text);
  } else {
    drafts.delete(key);
  }
  changes.notify();
}

/** Follows the draft, so that a text which is given back shows in whichever field has the key by then. */
export const useDraftText = (key: string): string => useSyncExternalStore(changes.subscribe, () => readDraft(key));

/** For a field of one line, which would drop a line break. */
export const inFrontOf = (text: string, rest: string): string => (rest ? `${text} ${rest}` : text);

/** A text that could not be sent comes back in front of what was typed since. */
export const giveDraftBack = (key: string, text: string): void => writeDraft(key, inFrontOf(text, readDraft(key)));
