import type { ReactNode } from "react";
import { WhenIdle } from "../../../base/idle";

const loadKeeper = async () => (await import("./keeper")).BoardDataKeeper;

/**
 * Only mounts the keeper, when the window is idle. So adding a widget doesn't remount the page, and the start doesn't
 * load the stores.
 */
export const DashboardPersonalProviders = ({ children }: { children: ReactNode }) => (
  <>
    {children}
    <WhenIdle load={loadKeeper} />
  </>
);
