import { useState } from "react";
import { watchAccount } from "../../data/write-queue";

interface RowAction<Answer> {
  send: () => Promise<Answer>;
  onDone?: (answer: Answer) => void;
  /** Without it the action rejects, for a dialog to tell why. */
  onFailure?: (failure: unknown) => void;
}

/** A busy mark and a message for each row of a list. Any number of rows can be busy at once. */
export function useRowActions() {
  const [busyIds, setBusyIds] = useState<readonly string[]>([]);
  const [errors, setErrors] = useState<ReadonlyMap<string, string | null>>(new Map());

  /** An action that ends under another account tells nobody. */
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
    setError: (id: string, message: string | null) => setErrors((known) => new Map(known).set(id, message)),
  };
}
