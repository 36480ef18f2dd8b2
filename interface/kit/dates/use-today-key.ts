import { MINUTE_MS } from "@shared/common/durations";
import { useSyncExternalStore } from "react";
import { addDays, dayKeyFromDate, startOfLocalDay } from "./days";

/** The local day, as "2026-03-05". Its caller is drawn anew when another day has begun. */
export const useTodayKey = (): string => useSyncExternalStore(watchDay, () => dayKeyFromDate(new Date()));

function watchDay(look: () => void): () => void {
  let timer: ReturnType<typeof setTimeout>;
  function wait() {
    const now = new Date();
    const untilMidnight = startOfLocalDay(addDays(now, 1)).getTime() - now.getTime();
    // A timer stands still while the device sleeps, and knows nothing of a changed clock or time zone.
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
