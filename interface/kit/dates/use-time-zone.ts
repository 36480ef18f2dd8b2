import { useSyncExternalStore } from "react";
import { describeTimeZone } from "./format";
import { watchDay } from "./use-today-key";

/** Changes with the device's time zone, for example after a flight. Everything that remembers local days needs it. */
export const useTimeZone = (): string => useSyncExternalStore(watchDay, describeTimeZone);
