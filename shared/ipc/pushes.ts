import type { AuthSessionChange } from "./session";

/** What the main process tells the interface unasked, by channel. */
export interface Pushes {
  "app:rateLimited": { backoffUntilMs: number };
  "auth:sessionChanged": AuthSessionChange;
  /** An in-app route with its query. */
  "notifications:navigate": string;
  "window:maximizedChanged": boolean;
}

export type PushChannel = keyof Pushes;

/** What the page tells the main process unasked. */
export type ReadyChannel = "notifications:navigate-ready" | "notifications:navigate-unready";

export type Unsubscribe = () => void;

export type Subscribe<Channel extends PushChannel> = (listener: (payload: Pushes[Channel]) => void) => Unsubscribe;
