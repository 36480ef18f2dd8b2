import { AuthError } from "@shared/errors/auth-error";
import { getUserErrorMessage } from "@shared/errors/user-messages";
import { currentAccountSession } from "./client-caches";
import { isWindowClosing, onLeaving, trackWrite } from "./pending-writes";

interface QueuedWrite {
  turn: () => string;
  accountSession: number;
  /** Calling it again does nothing. */
  start: () => void;
}

/** All waiting and running writes of the window, so that two screens with the same record can't overtake each other. */
const queued = new Set<QueuedWrite>();

/** Returns a function that tells whether the same account is still signed in. */
export function watchAccount(): () => boolean {
  const begunIn = currentAccountSession();
  return () => begunIn === currentAccountSession();
}

export const sessionEndedError = () => new AuthError(getUserErrorMessage("UNAUTHORIZED"), "UNAUTHORIZED");

export function refuseInOtherAccount(isSameAccount: () => boolean): void {
  if (!isSameAccount()) {
    throw sessionEndedError();
  }
}

/** One function for each running `readBeforeWrite`, oldest first. It ends the waiting. */
const reading = new Set<() => void>();

/**
 * For a write that changes a record as it is stored now: resolves to what `read` finds. A closing window doesn't wait for
 * answers, and then it resolves to `held`, so that the write still goes out. Rejects if the account changes.
 */
export async function readBeforeWrite<Value>(
  read: () => Promise<Value>,
  held: () => Value | undefined,
): Promise<Value> {
  const isSameAccount = watchAccount();
  const value = await new Promise<Value>((resolve, reject) => {
    function settleForHeld() {
      const known = held();
      if (known !== undefined) {
        resolve(known);
      }
    }
    if (isWindowClosing()) {
      settleForHeld();
    }
    reading.add(settleForHeld);
    read()
      .then(resolve, reject)
      .finally(() => reading.delete(settleForHeld));
  });
  refuseInOtherAccount(isSameAccount);
  return value;
}

/** Ignores writes of earlier accounts, so that one that hangs doesn't block the next account. */
function firstInTurnOf(write: QueuedWrite): QueuedWrite | undefined {
  const turn = write.turn();
  return [...queued].find((other) => other.accountSession === write.accountSession && other.turn() === turn);
}

function startAllWhenClosing() {
  if (isWindowClosing()) {
    for (const settleForHeld of reading) {
      settleForHeld();
    }
    for (const write of queued) {
      write.start();
    }
  }
}

/**
 * Sends a write once all earlier writes of the same record have ended. It rejects if the account changes before.
 * `resolveId` is for new records, whose temporary id is replaced while their writes wait.
 */
export function enqueueWrite<Answer>(
  id: string,
  send: (storedId: string) => Promise<Answer>,
  resolveId = (unchanged: string) => unchanged,
): Promise<Answer> {
  onLeaving(startAllWhenClosing);
  const isSameAccount = watchAccount();
  const answer = new Promise<Answer>((resolve, reject) => {
    let started = false;
    const write: QueuedWrite = {
      turn: () => resolveId(id),
      accountSession: currentAccountSession(),
      start() {
        if (!started) {
          started = true;
          void run();
        }
      },
    };

    async function run() {
      try {
        refuseInOtherAccount(isSameAccount);
        resolve(await send(write.turn()));
      } catch (failure) {
        reject(failure);
      }
      queued.delete(write);
      firstInTurnOf(write)?.start();
    }

    queued.add(write);
    if (firstInTurnOf(write) === write || isWindowClosing()) {
      write.start();
    }
  });
  return trackWrite(answer);
}
