import { scheduleIdle } from "../base/idle";
import { isBootSplashVisible } from "./boot-splash";

const SPLASH_CHECK_MS = 100;

/**
 * Runs a task once the first page is shown and the window is idle. The start has idle moments too, in which loading
 * further code would delay it.
 */
export function scheduleAfterStart(task: () => void): void {
  scheduleIdle(() => {
    if (isBootSplashVisible()) {
      setTimeout(scheduleAfterStart, SPLASH_CHECK_MS, task);
    } else {
      task();
    }
  });
}
