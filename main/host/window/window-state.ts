import { type BrowserWindow, type Rectangle, screen } from "electron";
import { z } from "zod";
import { createStoredRecord } from "../stored-record";
import { clampWindowBounds } from "./window-bounds";

const WINDOW_STATE_SAVE_DEBOUNCE_MS = 500;

const windowState = createStoredRecord(
  "window-state.json",
  z.object({ x: z.int(), y: z.int(), width: z.int(), height: z.int(), maximized: z.boolean() }),
);

export function resolveInitialBounds(): { bounds: Rectangle; maximized: boolean } {
  const saved = windowState.read();
  const workAreas = screen.getAllDisplays().map(({ workArea }) => workArea);
  return {
    bounds: clampWindowBounds(saved, workAreas, screen.getPrimaryDisplay().workArea),
    maximized: saved?.maximized ?? false,
  };
}

function saveWindowState(window: BrowserWindow): void {
  if (window.isDestroyed() || window.isMinimized() || window.isFullScreen()) {
    return;
  }
  const maximized = window.isMaximized();
  const { x, y, width, height } = maximized ? window.getNormalBounds() : window.getBounds();
  windowState.write({ x, y, width, height, maximized });
}

export function trackWindowState(window: BrowserWindow): void {
  let timer: NodeJS.Timeout | undefined;
  const save = () => saveWindowState(window);
  const saveWhenSettled = () => {
    clearTimeout(timer);
    timer = setTimeout(save, WINDOW_STATE_SAVE_DEBOUNCE_MS);
  };
  window.on("move", saveWhenSettled);
  window.on("resize", saveWhenSettled);
  window.on("close", () => {
    clearTimeout(timer);
    save();
  });
}
