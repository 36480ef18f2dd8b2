import { fieldsOf } from "@shared/common/read-field";
import { type BrowserWindow, type Rectangle, screen } from "electron";
import { createStoredRecord } from "../../base/stored-record";
import { clampWindowBounds } from "./window-bounds";

const WINDOW_STATE_SAVE_DEBOUNCE_MS = 500;

const isPixels = (value: unknown): value is number => Number.isInteger(value);

const windowState = createStoredRecord("window-state.json", {
  parse(value) {
    const { x, y, width, height, maximized } = fieldsOf(value);
    if (!(isPixels(x) && isPixels(y) && isPixels(width) && isPixels(height) && typeof maximized === "boolean")) {
      throw new Error("No window's place");
    }
    return { x, y, width, height, maximized };
  },
});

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
