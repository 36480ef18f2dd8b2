import { useSyncExternalStore } from "react";
import { watchDay } from "./use-today-key";

/** The current hour, from 0 to 23. Components that use it are drawn again when it changes. */
export const useHour = (): number => useSyncExternalStore(watchDay, () => new Date().getHours());
