import type { TransferProgress } from "../files/transfer";
import type { SyncEvent } from "../sync/events";
import type { UpdatePolicyView, UpdateStatus } from "../updates";
import type { SyncStatus } from "./host";
import type { AuthSessionChange } from "./session";

/** The messages that the main process sends to the interface, by channel. */
export interface Pushes {
  /** "back" goes one page back. Any other command goes one page forward. */
  "app:historyCommand": string;
  "app:rateLimited": { backoffUntilMs: number };
  "attachments:transferProgress": TransferProgress;
  /** The reason why an impersonation link failed. */
  "auth:impersonationError": { message: string };
  "auth:sessionChanged": AuthSessionChange;
  "notifications:changed": undefined;
  /** An in-app route with its query. */
  "notifications:navigate": string;
  /** The id of a request for access from another vendor's app. */
  "oauthProvider:consent-request": string;
  /** A one-time token that identifies a Slack user. */
  "slack:account-link-token": string;
  "sync:connectionChanged": SyncStatus;
  "sync:event": SyncEvent;
  /** The event stream is connected again after an interruption, so events may have been missed. */
  "sync:resumed": undefined;
  "tasks:transferProgress": TransferProgress;
  "teamFiles:transferProgress": TransferProgress;
  "updater:policy": UpdatePolicyView;
  "updater:status": UpdateStatus;
  "window:closeRequested": undefined;
  "window:maximizedChanged": boolean;
}

export type PushChannel = keyof Pushes;

/** Tells the main process whether a page is ready to receive what was opened with a link. */
export type ReadyChannel = `${
  | "auth:impersonation-error"
  | "notifications:navigate"
  | "oauthProvider:consent"
  | "slack:account-link"}-${"ready" | "unready"}`;

export type Unsubscribe = () => void;

export type Subscribe<Channel extends PushChannel> = (listener: (payload: Pushes[Channel]) => void) => Unsubscribe;
