import type { Subscribe } from "./pushes";
import type { Remote, RequestGroup, Requests } from "./requests";

type WindowButtons = Remote<Requests["window"]>;

/** What an object of the bridge offers beside the requests of its own group. */
export interface BridgeExtras {
  app: {
    readonly platform: string;
    readonly minimizeWindow: WindowButtons["minimize"];
    readonly toggleMaximizeWindow: WindowButtons["toggleMaximize"];
    readonly closeWindow: WindowButtons["close"];
    readonly isWindowMaximized: WindowButtons["isMaximized"];
    readonly onWindowMaximizedChange: Subscribe<"window:maximizedChanged">;
    readonly onRateLimited: Subscribe<"app:rateLimited">;
  };
  auth: {
    readonly onSessionChanged: Subscribe<"auth:sessionChanged">;
  };
  notifications: {
    readonly onNavigate: Subscribe<"notifications:navigate">;
  };
}

/** Groups whose requests are reached through other objects. */
type Unexposed = "window" | "attachments";

/** What the interface may call, one object per domain, each under its own global name. */
export type Bridge = {
  readonly [Name in Exclude<RequestGroup, Unexposed>]: Remote<Requests[Name]> &
    (Name extends keyof BridgeExtras ? BridgeExtras[Name] : unknown);
};
