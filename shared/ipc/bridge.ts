import type { Subscribe } from "./pushes";
import type { Remote, RequestGroup, Requests } from "./requests";

type WindowButtons = Remote<Requests["window"]>;
type CancelUpload = Remote<Requests["attachments"]>["cancelUpload"];

/** What an object of the bridge offers beside the requests of its own group. */
export interface BridgeExtras {
  app: {
    readonly platform: string;
    /** From 0.5 to 2; anything else changes nothing. */
    readonly setTextZoom: (factor: number) => void;
    readonly minimizeWindow: WindowButtons["minimize"];
    readonly toggleMaximizeWindow: WindowButtons["toggleMaximize"];
    readonly closeWindow: WindowButtons["close"];
    readonly onWindowCloseRequested: Subscribe<"window:closeRequested">;
    readonly answerWindowClose: WindowButtons["answerClose"];
    readonly isWindowMaximized: WindowButtons["isMaximized"];
    readonly onWindowMaximizedChange: Subscribe<"window:maximizedChanged">;
    readonly onHistoryCommand: Subscribe<"app:historyCommand">;
    readonly onRateLimited: Subscribe<"app:rateLimited">;
  };
  auth: {
    readonly endImpersonation: Remote<Requests["auth"]>["exitImpersonation"];
    readonly onSessionChanged: Subscribe<"auth:sessionChanged">;
    readonly onImpersonationError: Subscribe<"auth:impersonationError">;
  };
  tasks: {
    /** Hears of every transfer, and of all but those of team files twice. */
    readonly onTransferProgress: Subscribe<"tasks:transferProgress">;
    readonly cancelAttachmentUpload: CancelUpload;
  };
  notes: {
    readonly onTransferProgress: Subscribe<"attachments:transferProgress">;
    readonly cancelAttachmentUpload: CancelUpload;
  };
  teamFiles: {
    readonly onTransferProgress: Subscribe<"teamFiles:transferProgress">;
  };
  notifications: {
    readonly onNavigate: Subscribe<"notifications:navigate">;
    readonly onChanged: Subscribe<"notifications:changed">;
  };
  slack: {
    readonly onAccountLinkToken: Subscribe<"slack:account-link-token">;
  };
  oauthProvider: {
    readonly onConsentRequest: Subscribe<"oauthProvider:consent-request">;
  };
  sync: {
    readonly onEvent: Subscribe<"sync:event">;
    readonly onConnectionChanged: Subscribe<"sync:connectionChanged">;
    readonly onResumed: Subscribe<"sync:resumed">;
  };
  updater: {
    readonly onStatus: Subscribe<"updater:status">;
    readonly onPolicy: Subscribe<"updater:policy">;
  };
}

/** Groups whose requests are reached through other objects. */
export type Unexposed = "window" | "attachments";

/** What the interface may call, one object per domain, each under its own global name. */
export type Bridge = {
  readonly [Name in Exclude<RequestGroup, Unexposed>]: Remote<Requests[Name]> &
    (Name extends keyof BridgeExtras ? BridgeExtras[Name] : unknown);
};
