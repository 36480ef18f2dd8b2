import type { Subscribe } from "./pushes";
import type { Remote, Requests } from "./requests";

type WindowButtons = Remote<Requests["window"]>;

/** What the interface may call, one object per domain, each under its own global name. */
export interface Bridge {
  app: Remote<Requests["app"]> & {
    readonly platform: string;
    readonly minimizeWindow: WindowButtons["minimize"];
    readonly toggleMaximizeWindow: WindowButtons["toggleMaximize"];
    readonly closeWindow: WindowButtons["close"];
    readonly isWindowMaximized: WindowButtons["isMaximized"];
    readonly onWindowMaximizedChange: Subscribe<"window:maximizedChanged">;
    readonly onRateLimited: Subscribe<"app:rateLimited">;
  };
  auth: Remote<Requests["auth"]> & {
    readonly onSessionChanged: Subscribe<"auth:sessionChanged">;
  };
  tasks: Remote<Requests["tasks"]>;
  notifications: {
    readonly onNavigate: Subscribe<"notifications:navigate">;
  };
}
