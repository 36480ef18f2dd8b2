import { useEffect, useState } from "react";
import { resolveErrorMessage } from "../../../base/error-messages";
import { t } from "../../../base/i18n";
import { noteRateLimitedFromError } from "../../../base/rate-limit";
import { useLatest } from "../../../base/use-latest";
import { onLeaving, trackWrite } from "../../../data/pending-writes";
import { useToast } from "../../../kit/toasts/toast-provider";
import type { TimelineDates } from "./rows";

const DEBOUNCE_MS = 400;

type SendDates = (taskId: string, dates: TimelineDates) => Promise<unknown>;
type PendingDates = ReadonlyMap<string, TimelineDates>;

interface BatchOptions {
  /** A team's tasks are always sent one by one. */
  teamId?: string | null;
  refresh: (options: { force: true }) => Promise<void>;
}

async function sendBatch(entries: PendingDates, { refresh }: BatchOptions, onConflicts: (message: string) => void) {
  const updates = [...entries].map(([taskId, dates]) => ({ taskId, ...dates }));
  const { length } = (await trackWrite(window.tasks.batchUpdateDates({ updates }))).conflicts;
  if (length > 0) {
    onConflicts(length === 1 ? t("1 task has a date conflict") : `${length} tasks have a date conflict`);
  }
  await refresh({ force: true });
}

/** Returns a promise for each task that resolves when it has been sent. With `batch`, all are sent in one request. */
function sendQueuedDates(
  entries: PendingDates,
  { updateTask, batch }: { updateTask: SendDates; batch: BatchOptions | undefined },
  onConflicts: (message: string) => void,
) {
  const together = batch && !batch.teamId && entries.size > 0 && sendBatch(entries, batch, onConflicts);
  return [...entries].map(([taskId, dates]) => ({ taskId, dates, ended: together || updateTask(taskId, dates) }));
}

/**
 * Sends changed dates together, once the user stops dragging. Until they are answered, `pending` contains the new
 * dates.
 */
export function useTimelineDateQueue(updateTask: SendDates, batch?: BatchOptions) {
  const latest = useLatest({ updateTask, batch, toast: useToast().toast });
  const [pending, setPending] = useState<PendingDates>(new Map());

  const [{ queue, flush }] = useState(() => {
    const unsent = new Map<string, TimelineDates>();
    let timer: ReturnType<typeof setTimeout> | undefined;

    const flush = () => {
      clearTimeout(timer);
      const sent = sendQueuedDates(unsent, latest.current, latest.current.toast.info).map(({ taskId, dates, ended }) =>
        ended.finally(() => setPending((all) => without(all, taskId, dates))),
      );
      unsent.clear();
      Promise.all(sent).catch((failure: unknown) => {
        noteRateLimitedFromError(failure);
        latest.current.toast.error(resolveErrorMessage(failure));
      });
    };
    const queue = (taskId: string, dates: TimelineDates) => {
      unsent.set(taskId, dates);
      setPending((all) => new Map(all).set(taskId, dates));
      clearTimeout(timer);
      timer = setTimeout(flush, DEBOUNCE_MS);
    };
    return { queue, flush };
  });

  useEffect(() => onLeaving(flush), [flush]);
  useEffect(() => flush, [flush]);
  return { queue, pending };
}

/** Keeps a newer change of the same task. */
const without = (all: PendingDates, taskId: string, dates: TimelineDates): PendingDates =>
  new Map([...all].filter(([id, queued]) => id !== taskId || queued !== dates));
