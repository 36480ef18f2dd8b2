import type { Subscribe } from "./pushes";
import type { Remote, RequestGroup, Requests } from "./requests";

type WindowButtons = Remote<Requests["window"]>;
type CancelUpload = Remote<Requests["attachments"]>["cancelUpload"];

/** What the bridge's objects have in addition to the requests of their group. */
export interface BridgeExtras {
  app: {
    readonly platform: string;
    /** Whether Apple's store has this build. Other builds have no value. */
    readonly isFromMacStore?: boolean;
    /** Accepts values from 0.5 to 2 and ignores all others. */
    readonly setTextZoom: (factor: number) => void;
    readonly focusWindow: WindowButtons["focus"];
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
    /** Reports the progress of all transfers. Except for team files, each progress is reported twice. */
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

/** Groups that have no object of their own. Their requests are available on other objects. */
export type Unexposed = "window" | "attachments";

/**
 * Everything that the interface can call in the main process. Each group is a global object, such as `window.tasks`.
 */
export type Bridge = {
  readonly [Name in Exclude<RequestGroup, Unexposed>]: Remote<Requests[Name]> &
    (Name extends keyof BridgeExtras ? BridgeExtras[Name] : unknown);
};
