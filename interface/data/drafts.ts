import { type RefObject, useSyncExternalStore } from "react";
import { createBus } from "../base/bus";
import { registerClearableCache, registerTeamCache } from "./client-caches";
import { registerUnsavedWork } from "./pending-writes";

/** A text, its setter and its input, for a control whose text is kept by the component around it. */
export type Draft = readonly [
  text: string,
  setText: (text: string) => void,
  input?: RefObject<HTMLInputElement | null>,
];

/**
 * Texts that were typed and not sent, by field. Each waits until its field is shown again or the account changes. If the
 * key contains a team's id, the text is dropped with the team.
 */
const drafts = new Map<string, string>();
const changes = createBus();
registerClearableCache(() => {
  drafts.clear();
  changes.notify();
});
registerTeamCache((teamId) => {
  for (const key of [...drafts.keys()].filter((key) => key.includes(teamId))) {
    drafts.delete(key);
  }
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

/** Reads a draft and draws again when it changes, for example when a text that failed to send is put back. */
export const useDraftText = (key: string): string => useSyncExternalStore(changes.subscribe, () => readDraft(key));
