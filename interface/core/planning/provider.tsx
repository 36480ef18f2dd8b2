import type { ReactNode } from "react";
import { WhenIdle } from "../../base/idle";

const loadKeeper = async () => (await import("./keeper")).PlanningPrefsKeeper;

/** Provides nothing: the store needs no context, and its code is no part of a start. */
export const PlanningPrefsProvider = ({ children }: { children: ReactNode }) => (
  <>
    {children}
    <WhenIdle load={loadKeeper} />
  </>
);
