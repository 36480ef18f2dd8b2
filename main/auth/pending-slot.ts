/** The user changed their mind, which is no error for the log. */
export class CancelledError extends Error {}

interface Pending<Result> {
  /** What the answer has to bring back to be the one that is waited for. */
  readonly state: string;
  readonly resolve: (result: Result) => void;
  readonly reject: (reason: Error) => void;
  readonly timer: NodeJS.Timeout;
}

/** Neither function does anything once this wait has ended, even if a newer one runs. */
export interface Wait<Result> {
  readonly answer: Promise<Result>;
  finish(result: Result): void;
  cancel(reason?: Error): void;
}

export interface PendingSlot<Result> {
  /** A newer wait cancels the older. */
  wait(timeoutMs: number, state?: string): Wait<Result>;
  /** What the present wait expects, or null without one. */
  expectedState(): string | null;
  /** Ends the present wait and hands it over to be settled. Only the first who asks gets it. */
  take(): Pick<Pending<Result>, "state" | "resolve" | "reject"> | null;
  cancel(): void;
}

/** Keeps the one flow that waits for an answer from outside the client: a browser, another window, the user. */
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
      // A flow that fails before it comes to awaiting the answer leaves this failure unheard.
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
