import { useEffect, useState } from "react";
import { resolveErrorMessage } from "../../../base/error-messages";
import { noteRateLimitedFromError } from "../../../base/rate-limit";
import { useLatest } from "../../../base/use-latest";
import { onLeaving } from "../../../data/pending-writes";
import { useToast } from "../../../kit/toasts/toast-provider";
import type { TimelineDates } from "./rows";

const DEBOUNCE_MS = 400;

type SendDates = (taskId: string, dates: TimelineDates) => Promise<unknown>;
type PendingDates = ReadonlyMap<string, TimelineDates>;

/** Changed dates go out together once the dragging pauses. Until they are answered, `pending` has them to show. */
export function useTimelineDateQueue(updateTask: SendDates) {
  const latest = useLatest({ updateTask, toast: useToast().toast });
  const [pending, setPending] = useState<PendingDates>(new Map());

  const [{ queue, flush }] = useState(() => {
    const unsent = new Map<string, TimelineDates>();
    let timer: ReturnType<typeof setTimeout> | undefined;

    const send = ([taskId, dates]: [string, TimelineDates]) =>
      latest.current.updateTask(taskId, dates).finally(() => setPending((all) => without(all, taskId, dates)));

    const flush = () => {
      clearTimeout(timer);
      const sent = [...unsent].map(send);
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

/** A newer change of the same task stays. */
const without = (all: PendingDates, taskId: string, dates: TimelineDates): PendingDates =>
  new Map([...all].filter(([id, queued]) => id !== taskId || queued !== dates));
