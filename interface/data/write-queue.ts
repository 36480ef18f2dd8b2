import { AuthError } from "@shared/errors/auth-error";
import { getUserErrorMessage } from "@shared/errors/user-messages";
import { currentAccountSession } from "./client-caches";
import { isWindowClosing, onLeaving, trackWrite } from "./pending-writes";

interface QueuedWrite {
  turn: () => string;
  accountSession: number;
  /** Does nothing a second time. */
  start: () => void;
}

/** Of every store, so that two screens of one record can't overtake each other. Running ones included. */
const queued = new Set<QueuedWrite>();

/** Tells whether the account that is signed in now still is. */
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

/** A write that hangs holds up none of the next account. */
function firstInTurnOf(write: QueuedWrite): QueuedWrite | undefined {
  const turn = write.turn();
  return [...queued].find((other) => other.accountSession === write.accountSession && other.turn() === turn);
}

function startAllWhenClosing() {
  if (isWindowClosing()) {
    for (const write of queued) {
      write.start();
    }
  }
}

/**
 * Sends once the record's earlier writes are answered, however they ended; never in another account's name.
 * `resolveId` is for a new record, whose id changes while its writes wait.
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
