import type { BrowserWindow } from "electron";

/** A page that crashes again within this time would only go on crashing. */
const SECOND_CRASH_MS = 60_000;

/** Loads a crashed page again: it leaves an empty window, without even a button to close it. */
export function reloadCrashedPage({ webContents }: BrowserWindow): void {
  let lastCrash = Number.NEGATIVE_INFINITY;
  webContents.on("render-process-gone", (_event, { reason }) => {
    const now = performance.now();
    const sinceLast = now - lastCrash;
    lastCrash = now;
    if (reason !== "clean-exit" && sinceLast > SECOND_CRASH_MS) {
      // Later, because the page's process can't be started again before everybody has heard of its end.
      setImmediate(() => {
        if (!webContents.isDestroyed()) {
          webContents.reload();
        }
      });
    }
  });
}
