import { readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { app, type BrowserWindow, type Rectangle, screen } from "electron";
import { z } from "zod";
import { clampWindowBounds } from "./window-bounds";

export const WINDOW_STATE_SAVE_DEBOUNCE_MS = 500;

const windowStateSchema = z.object({
  x: z.int(),
  y: z.int(),
  width: z.int(),
  height: z.int(),
  maximized: z.boolean(),
});
type WindowState = z.infer<typeof windowStateSchema>;

export const getWindowStateFile = (): string => join(app.getPath("userData"), "window-state.json");

function readWindowState(stateFile: string): WindowState | null {
  try {
    return windowStateSchema.parse(JSON.parse(readFileSync(stateFile, "utf8")));
  } catch {
    // Missing at the first start. A damaged one is worth no more.
    return null;
  }
}

export function resolveInitialBounds(stateFile: string): { bounds: Rectangle; maximized: boolean } {
  const saved = readWindowState(stateFile);
  const workAreas = screen.getAllDisplays().map(({ workArea }) => workArea);
  return {
    bounds: clampWindowBounds(saved, workAreas, screen.getPrimaryDisplay().workArea),
    maximized: saved?.maximized ?? false,
  };
}

function saveWindowState(window: BrowserWindow, stateFile: string): void {
  if (window.isDestroyed() || window.isMinimized() || window.isFullScreen()) {
    return;
  }
  const maximized = window.isMaximized();
  const { x, y, width, height } = maximized ? window.getNormalBounds() : window.getBounds();
  try {
    writeFileSync(stateFile, JSON.stringify({ x, y, width, height, maximized } satisfies WindowState));
  } catch (failure) {
    console.warn("[window] Could not save the window's place.", failure);
  }
}

export function trackWindowState(window: BrowserWindow, stateFile: string): void {
  let timer: NodeJS.Timeout | undefined;
  const save = () => saveWindowState(window, stateFile);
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
