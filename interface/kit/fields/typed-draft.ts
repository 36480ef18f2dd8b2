import { type KeyboardEvent, useState } from "react";
import { isSubmitShortcut } from "../form-dialog/submit-shortcut";

/** The text of a field that formats its value, and reads typed text only when the user has finished. */
export function useTypedDraft(
  shown: string,
  /** Returns null if the text can't be read. The field then shows its value again. */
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
    isTyped: typed !== null,
    editDraft: (text: string) => setTyped(text),
    endEditing,
    commitDraft,
    /** Enter only reaches the form if it is meant to submit it. */
    commitOnEnter(event: KeyboardEvent) {
      if (event.key === "Enter" && !event.nativeEvent.isComposing) {
        commitDraft();
        if (!isSubmitShortcut(event)) {
          event.preventDefault();
        }
      }
    },
  };
}
