import { useState } from "react";

/** What a dialog is about. It stays while the dialog fades; with `onExited` no longer, as it may be a secret. */
export function useDialogSubject<Subject>() {
  const [state, setState] = useState<{ subject: Subject | null; open: boolean; key: number }>({
    subject: null,
    open: false,
    key: 0,
  });
  return {
    subject: state.subject,
    /** New with each opening, for a dialog that takes its values when it is mounted. */
    key: state.key,
    show: (subject: Subject) => setState(({ key }) => ({ subject, open: true, key: key + 1 })),
    dialog: {
      open: state.open,
      // A save that was begun in it may end when the next one is open.
      onClose: () => setState((current) => (current.key === state.key ? { ...current, open: false } : current)),
      onExited: () => setState((current) => (current.open ? current : { ...current, subject: null })),
    },
  };
}
