import { useCallback, useState } from "react";
import { resolveErrorMessage } from "../../base/error-messages";
import { createSubmitLock } from "../fields/submit-lock";

interface ConfirmedActionOptions<Subject> {
  /** Rejects when it fails: the question then stays open. */
  run: (subject: Subject) => Promise<unknown>;
  /** For a failure without words of its own; a function words every failure itself. */
  failureMessage: string | ((failure: unknown, subject: Subject) => string);
  /** Tells the failure somewhere else than in the dialog. */
  onFailure?: (message: string) => void;
}

interface Question<Subject> {
  subject: Subject;
  open: boolean;
  error: string | null;
}

/** Asks before something is done to a subject. Spread `dialog` on a `ConfirmDialog`. */
export function useConfirmedAction<Subject>({ run, failureMessage, onFailure }: ConfirmedActionOptions<Subject>) {
  const [question, setQuestion] = useState<Question<Subject> | null>(null);
  const [isLoading, setLoading] = useState(false);
  const [lock] = useState(createSubmitLock);

  async function confirm() {
    if (!question?.open || !lock.tryAcquire()) {
      return;
    }
    const asked = { ...question, error: null };
    // Another question may have taken this one's place by the time the answer comes.
    const settle = (outcome: Partial<Question<Subject>>) =>
      setQuestion((current) => (current === asked ? { ...asked, ...outcome } : current));
    setQuestion(asked);
    setLoading(true);
    try {
      await run(asked.subject);
      settle({ open: false });
    } catch (failure) {
      const message =
        typeof failureMessage === "string"
          ? resolveErrorMessage(failure, failureMessage)
          : failureMessage(failure, asked.subject);
      if (onFailure) {
        onFailure(message);
      } else {
        settle({ error: message });
      }
    } finally {
      lock.release();
      setLoading(false);
    }
  }

  return {
    /** What was asked about last. It outlasts the answer, so that the dialog fades with its text. */
    subject: question?.subject ?? null,
    /** Keeps its identity, so that rows which are given it aren't drawn anew. */
    ask: useCallback((subject: Subject) => setQuestion({ subject, open: true, error: null }), []),
    dialog: {
      open: question?.open ?? false,
      isLoading,
      error: question?.error ?? null,
      onConfirm: () => void confirm(),
      // What is under way can't be called off, and its failure needs the dialog to be seen.
      onCancel() {
        if (question && !isLoading) {
          setQuestion({ ...question, open: false, error: null });
        }
      },
    },
  };
}
