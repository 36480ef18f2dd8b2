import { MINUTE_MS } from "@shared/common/durations";
import { useSyncExternalStore } from "react";
import { addDays, dayKeyFromDate, startOfLocalDay } from "./days";

/** Today's day key. Components that use it are drawn again at midnight. */
export const useTodayKey = (): string => useSyncExternalStore(watchDay, () => dayKeyFromDate(new Date()));

/** Calls `look` whenever the day, the hour or the time zone may have changed. */
export function watchDay(look: () => void): () => void {
  let timer: ReturnType<typeof setTimeout>;
  function wait() {
    const now = new Date();
    const untilMidnight = startOfLocalDay(addDays(now, 1)).getTime() - now.getTime();
    // Check regularly, because a single timer until midnight would be wrong after sleep or a change of the clock.
    timer = setTimeout(
      () => {
        wait();
        look();
      },
      Math.min(untilMidnight, MINUTE_MS),
    );
  }
  wait();
  window.addEventListener("focus", look);
  document.addEventListener("visibilitychange", look);
  return () => {
    clearTimeout(timer);
    window.removeEventListener("focus", look);
    document.removeEventListener("visibilitychange", look);
  };
}
