import { registerClearableCache } from "./client-caches";
import { registerUnsavedWork } from "./pending-writes";

/** For a control whose owner keeps what is being typed into it. */
export type Draft = readonly [text: string, setText: (text: string) => void];

/** What was typed into a field and not sent. It waits here for the field to be shown again, until the account changes. */
const drafts = new Map<string, string>();
registerClearableCache(() => drafts.clear());
registerUnsavedWork(() => drafts.size > 0);

export const readDraft = (key: string): string => drafts.get(key) ?? "";

export function writeDraft(key: string, text: string): void {
  if (text.trim()) {
    drafts.set(key, text);
  } else {
    drafts.delete(key);
  }
}
