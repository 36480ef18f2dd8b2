import type { ReactNode } from "react";
import { WhenIdle } from "../../base/idle";

const loadKeeper = async () => (await import("./keeper")).PlanningPrefsKeeper;

/** Only mounts the keeper, when the window is idle. The preferences themselves need no context. */
export const PlanningPrefsProvider = ({ children }: { children: ReactNode }) => (
  <>
    {children}
    <WhenIdle load={loadKeeper} />
  </>
);
