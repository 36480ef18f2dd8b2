import { withTimeout } from "@shared/common/with-timeout";
import { createBus } from "../base/bus";

const LEAVING_LIMIT_MS = 3000;

/** An account that is left can wait a moment for its answers. A window that closes can't. */
type Leaving = "account" | "window";

const running = new Set<Promise<unknown>>();
const leavingBus = createBus();
let leaving: Leaving | null = null;

function announce(what: Leaving) {
  leaving = what;
  try {
    leavingBus.notify();
  } finally {
    leaving = null;
  }
}

const announceClosing = () => announce("window");

/** For whoever holds writes back: it is their last chance to go out. A function listens once, however often given. */
export function onLeaving(send: () => void): () => void {
  window.addEventListener("beforeunload", announceClosing);
  return leavingBus.subscribe(send);
}

export const isWindowClosing = (): boolean => leaving === "window";

/** Leaving the account waits for it. */
export function trackWrite<Answer>(write: Promise<Answer>): Promise<Answer> {
  const forget = () => running.delete(write);
  running.add(write);
  write.then(forget, forget);
  return write;
}

/** Before the token changes: sends what was held back and waits for the answers, though not for long. */
export async function finishPendingWrites(): Promise<void> {
  announce("account");
  await withTimeout(Promise.allSettled(running), LEAVING_LIMIT_MS, null);
}

/** One after another, up to the first that fails. When the user leaves, the rest goes out at once. */
export async function sendInTurn<Item>(items: readonly Item[], send: (item: Item) => Promise<unknown>): Promise<void> {
  const waiting = items.values();
  const sent: Promise<unknown>[] = [];
  const failures: unknown[] = [];
  const start = (item: Item) => sent.push(send(item).catch((failure: unknown) => failures.push(failure)));
  const sendRest = () => [...waiting].map(start);

  const stopListening = onLeaving(sendRest);
  if (leaving) {
    sendRest();
  }
  for (const item of waiting) {
    start(item);
    await sent.at(-1);
    if (failures.length > 0) {
      break;
    }
  }
  stopListening();
  await Promise.all(sent);
  if (failures.length > 0) {
    throw failures[0];
  }
}
