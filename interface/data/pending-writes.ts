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

/** Sends what was held back. Answers whether anything is on its way then. */
export function releaseHeldWrites(): boolean {
  announce("account");
  return running.size > 0;
}

/** Waits for the answers, though not for long. Answers whether they all came, and none was a failure. */
export async function awaitRunningWrites(): Promise<boolean> {
  const answers = await withTimeout(Promise.allSettled(running), LEAVING_LIMIT_MS, null);
  return answers?.every(({ status }) => status === "fulfilled") ?? false;
}

/** For writes so many that sending them would hold up the screen: resolves when that is painted, or the user leaves. */
export const afterPaint = (): Promise<void> =>
  new Promise((resolve) => {
    const stopListening = onLeaving(goOn);
    requestAnimationFrame(() => setTimeout(goOn));
    function goOn() {
      stopListening();
      resolve();
    }
  });

/** Before the token changes. */
export async function finishPendingWrites(): Promise<void> {
  releaseHeldWrites();
  await awaitRunningWrites();
}

const unsavedChecks = new Set<() => boolean>();

/** For whoever keeps work beyond its screen, which would go with the window or the account. Once, where it is kept. */
export function registerUnsavedWork(holdsSome: () => boolean): void {
  unsavedChecks.add(holdsSome);
}

export const hasUnsavedWork = (): boolean => [...unsavedChecks].some((holdsSome) => holdsSome());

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
