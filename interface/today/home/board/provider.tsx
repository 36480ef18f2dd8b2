import type { ReactNode } from "react";
import { WhenIdle } from "../../../base/idle";

const loadKeeper = async () => (await import("./keeper")).BoardDataKeeper;

/** Provides nothing, so no page is mounted anew when a widget comes or goes, and no store is part of a start. */
export const DashboardPersonalProviders = ({ children }: { children: ReactNode }) => (
  <>
    {children}
    <WhenIdle load={loadKeeper} />
  </>
);
