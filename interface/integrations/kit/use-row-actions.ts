import { useState } from "react";
import { watchAccount } from "../../data/write-queue";
import { useStillShown } from "../../kit/dialog/use-still-shown";
import { useToast } from "../../kit/toasts/toast-provider";

interface RowAction<Answer> {
  send: () => Promise<Answer>;
  onDone?: (answer: Answer) => void;
  /** Without it, the action rejects, so that a dialog can show the error. */
  onFailure?: (failure: unknown) => void;
}

/** Tracks running actions and messages for each row of a list. */
export function useRowActions() {
  const [busyIds, setBusyIds] = useState<readonly string[]>([]);
  const [errors, setErrors] = useState<ReadonlyMap<string, string | null>>(new Map());
  const { toast } = useToast();
  const isStillShown = useStillShown();

  /** Shows nothing if the account has changed in the meantime. */
  async function run<Answer>(id: string, { send, onDone, onFailure }: RowAction<Answer>): Promise<void> {
    const isSameAccount = watchAccount();
    setBusyIds((ids) => [...ids, id]);
    try {
      const answer = await send();
      if (isSameAccount()) {
        onDone?.(answer);
      }
    } catch (failure) {
      if (!onFailure) {
        throw failure;
      }
      if (isSameAccount()) {
        onFailure(failure);
      }
    } finally {
      setBusyIds((ids) => ids.toSpliced(ids.indexOf(id), 1));
    }
  }

  return {
    run,
    isBusy: (id: string) => busyIds.includes(id),
    errorOf: (id: string) => errors.get(id) ?? null,
    /** A toast shows the message if the list was left in the meantime. */
    setError(id: string, message: string | null) {
      if (message && !isStillShown()) {
        toast.error(message);
      } else {
        setErrors((known) => new Map(known).set(id, message));
      }
    },
  };
}
