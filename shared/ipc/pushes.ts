import type { TransferProgress } from "../files/transfer";
import type { SyncEvent } from "../sync/events";
import type { UpdatePolicyView, UpdateStatus } from "../updates";
import type { SyncStatus } from "./host";
import type { AuthSessionChange } from "./session";

/** What the main process tells the interface unasked, by channel. */
export interface Pushes {
  /** "back" is one step back, any other command one step forward. */
  "app:historyCommand": string;
  "app:rateLimited": { backoffUntilMs: number };
  "attachments:transferProgress": TransferProgress;
  /** Why an impersonation link failed. */
  "auth:impersonationError": { message: string };
  "auth:sessionChanged": AuthSessionChange;
  "notifications:changed": undefined;
  /** An in-app route with its query. */
  "notifications:navigate": string;
  /** The id of an outside app's request for access. */
  "oauthProvider:consent-request": string;
  /** A one-time token that names a Slack user. */
  "slack:account-link-token": string;
  "sync:connectionChanged": SyncStatus;
  "sync:event": SyncEvent;
  /** The event stream is open again after a gap. */
  "sync:resumed": undefined;
  "tasks:transferProgress": TransferProgress;
  "teamFiles:transferProgress": TransferProgress;
  "updater:policy": UpdatePolicyView;
  "updater:status": UpdateStatus;
  "window:closeRequested": undefined;
  "window:maximizedChanged": boolean;
}

export type PushChannel = keyof Pushes;

/** What the page tells the main process unasked: whether anybody there listens for what came by a link. */
export type ReadyChannel = `${"notifications:navigate" | "oauthProvider:consent" | "slack:account-link"}-${
  | "ready"
  | "unready"}`;

export type Unsubscribe = () => void;

export type Subscribe<Channel extends PushChannel> = (listener: (payload: Pushes[Channel]) => void) => Unsubscribe;
