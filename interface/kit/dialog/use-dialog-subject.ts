import { useState } from "react";

/**
 * What a dialog is about. It is kept while the dialog fades out. Pass `onExited` to drop it after that, for example if
 * it is a secret.
 */
export function useDialogSubject<Subject>() {
  const [state, setState] = useState<{ subject: Subject | null; open: boolean; key: number }>({
    subject: null,
    open: false,
    key: 0,
  });
  return {
    subject: state.subject,
    /** Changes with each opening. For dialogs that read their values when they are mounted. */
    key: state.key,
    show: (subject: Subject) => setState(({ key }) => ({ subject, open: true, key: key + 1 })),
    dialog: {
      open: state.open,
      // Does nothing if the dialog was opened again since, so that an earlier save can't close it.
      onClose: () => setState((current) => (current.key === state.key ? { ...current, open: false } : current)),
      onExited: () => setState((current) => (current.open ? current : { ...current, subject: null })),
    },
  };
}
