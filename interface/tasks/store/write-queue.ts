import { AuthError, normalizeAuthIpcError } from "@shared/errors/auth-error";
import { getUserErrorMessage } from "@shared/errors/user-messages";
import { registerClearableCache } from "../../data/client-caches";
import { isWindowClosing, onLeaving, trackWrite } from "../../data/pending-writes";
import { resolveTaskId } from "./task-ids";

interface QueuedWrite {
  taskId: string;
  /** Does nothing a second time. */
  start: () => void;
}

/** Of every store, so that two screens of one task can't overtake each other. Running ones included. */
const queued = new Set<QueuedWrite>();
let account = 0;

registerClearableCache(() => {
  account += 1;
});

/** Tells whether the account that is signed in now still is. */
export function watchAccount(): () => boolean {
  const begunIn = account;
  return () => begunIn === account;
}

export function refuseInOtherAccount(isSameAccount: () => boolean): void {
  if (!isSameAccount()) {
    throw new AuthError(getUserErrorMessage("UNAUTHORIZED"), "UNAUTHORIZED");
  }
}

function firstOf(taskId: string): QueuedWrite | undefined {
  const id = resolveTaskId(taskId);
  return [...queued].find((write) => resolveTaskId(write.taskId) === id);
}

function startAllWhenClosing() {
  if (isWindowClosing()) {
    for (const write of queued) {
      write.start();
    }
  }
}

/** Sends once the task's earlier writes are answered, however they ended; never in another account's name. */
export function enqueueTaskWrite<Answer>(taskId: string, send: (storedId: string) => Promise<Answer>): Promise<Answer> {
  onLeaving(startAllWhenClosing);
  const isSameAccount = watchAccount();
  const answer = new Promise<Answer>((resolve, reject) => {
    let started = false;
    const write: QueuedWrite = {
      taskId,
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
        resolve(await send(resolveTaskId(taskId)));
      } catch (failure) {
        reject(failure);
      }
      queued.delete(write);
      firstOf(taskId)?.start();
    }

    queued.add(write);
    if (firstOf(taskId) === write || isWindowClosing()) {
      write.start();
    }
  });
  return trackWrite(answer);
}

/** For a write that has nothing left to do when somebody else has deleted its task. */
export function throwUnlessDeleted(failure: unknown): void {
  if (normalizeAuthIpcError(failure).code !== "TASK_NOT_FOUND") {
    throw failure;
  }
}
