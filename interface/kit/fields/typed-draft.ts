import { type KeyboardEvent, useState } from "react";
import { isSubmitShortcut } from "../form-dialog/submit-shortcut";

/** The text of a field that shows its value in words of its own and reads what was typed only in the end. */
export function useTypedDraft(
  shown: string,
  /** Null for what makes no sense; the field then shows its value again. */
  read: (text: string) => string | null,
  commit: (value: string) => void,
) {
  const [typed, setTyped] = useState<string | null>(null);
  const endEditing = () => setTyped(null);
  const commitDraft = () => {
    const value = typed === null ? null : read(typed);
    endEditing();
    if (value !== null) {
      commit(value);
    }
  };
  return {
    draft: typed ?? shown,
    editDraft: (text: string) => setTyped(text),
    endEditing,
    commitDraft,
    /** The key goes on to the form only where it is meant to save it. */
    commitOnEnter(event: KeyboardEvent) {
      if (event.key === "Enter") {
        commitDraft();
        if (!isSubmitShortcut(event)) {
          event.preventDefault();
        }
      }
    },
  };
}
