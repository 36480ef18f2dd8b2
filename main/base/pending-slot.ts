/** Rejects a wait that the user cancelled. It isn't logged as an error. */
export class CancelledError extends Error {}

interface Pending<Result> {
  /** The value that the answer has to contain, so that no other answer is taken for it. */
  readonly state: string;
  readonly resolve: (result: Result) => void;
  readonly reject: (reason: Error) => void;
  readonly timer: NodeJS.Timeout;
}

/** One wait for an answer. After its end, `finish` and `cancel` do nothing, even if a newer wait is running. */
export interface Wait<Result> {
  readonly answer: Promise<Result>;
  finish(result: Result): void;
  cancel(reason?: Error): void;
}

export interface PendingSlot<Result> {
  /** Starts to wait for an answer. Cancels a wait that is still running. */
  wait(timeoutMs: number, state?: string): Wait<Result>;
  /** The `state` that the answer has to contain, or null if nothing is waiting. */
  expectedState(): string | null;
  /** Ends the wait and returns it, so that the caller can resolve or reject it. Returns null if nothing is waiting. */
  take(): Pick<Pending<Result>, "state" | "resolve" | "reject"> | null;
  cancel(): void;
}

/** Holds one flow that waits for an answer from outside, such as the browser, another window or the user. */
export function createPendingSlot<Result>(messages: { cancelled: string; timedOut: string }): PendingSlot<Result> {
  let pending: Pending<Result> | null = null;

  const take = () => {
    const taken = pending;
    pending = null;
    clearTimeout(taken?.timer);
    return taken;
  };
  const cancel = (reason: Error = new CancelledError(messages.cancelled)) => take()?.reject(reason);

  return {
    take,
    cancel: () => cancel(),
    expectedState: () => pending?.state ?? null,
    wait(timeoutMs, state = "") {
      cancel();
      const timer = setTimeout(() => cancel(new Error(messages.timedOut)), timeoutMs);
      const answer = new Promise<Result>((resolve, reject) => {
        pending = { state, resolve, reject, timer };
      });
      // If a flow fails before it awaits the answer, nobody handles this rejection.
      answer.catch(() => {});
      const own = pending;
      return {
        answer,
        finish: (result) => {
          if (pending === own) {
            take()?.resolve(result);
          }
        },
        cancel: (reason) => {
          if (pending === own) {
            cancel(reason);
          }
        },
      };
    },
  };
}
