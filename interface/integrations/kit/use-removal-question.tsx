import { useRef } from "react";
import { ConfirmDialog } from "../../kit/dialog/confirm-dialog";
import { useConfirmedAction } from "../../kit/dialog/use-confirmed-action";

interface RemovalQuestion<Subject> extends Omit<Parameters<typeof useConfirmedAction<Subject>>[0], "onFailure"> {
  copy: (subject: Subject) => { title: string; message: string; confirmLabel: string };
  /** Called if the user closes the dialog after this error. */
  onGiveUp?: (message: string) => void;
}

/**
 * Asks before removing a row. Use it in the list, not in the row, which disappears. If another control takes its place,
 * such as "Connect", give it `addRef`, so that it gets the focus.
 */
export function useRemovalQuestion<Subject>({ run, failureMessage, copy, onGiveUp }: RemovalQuestion<Subject>) {
  const addControl = useRef<HTMLElement | null>(null);
  const wasRemoved = useRef(false);
  const { subject, ask, dialog } = useConfirmedAction<Subject>({
    async run(asked) {
      await run(asked);
      wasRemoved.current = true;
    },
    failureMessage,
  });

  function cancel() {
    if (dialog.error) {
      onGiveUp?.(dialog.error);
    }
    dialog.onCancel();
  }

  function moveFocus() {
    if (wasRemoved.current) {
      wasRemoved.current = false;
      addControl.current?.focus();
    }
  }

  return {
    ask,
    addRef(control: HTMLElement | null) {
      addControl.current = control;
    },
    dialog: subject !== null && (
      <ConfirmDialog {...dialog} {...copy(subject)} tone="danger" onCancel={cancel} onExited={moveFocus} />
    ),
  };
}
