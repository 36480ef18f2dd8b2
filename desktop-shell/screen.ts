import { readFileSync } from "node:fs";
import { join } from "node:path";
import type { Rectangle } from "electron";
import { userDataFolder } from "./application";
import { requireReady } from "./protocol";
import { writeWhole } from "./write-whole";

/** The screen's size isn't known until there is a page, but the first window needs it before. */
const UNKNOWN_SCREEN: Rectangle = { x: 0, y: 0, width: 1920, height: 1080 };

const file = () => join(userDataFolder(), "screen.json");
let workArea: Rectangle | null = null;

function readWorkArea(): Rectangle {
  try {
    const { x, y, width, height } = JSON.parse(readFileSync(file(), "utf8"));
    const saved = [x, y, width, height].map(Number);
    return saved.every(Number.isFinite) && width > 0 && height > 0 ? { x, y, width, height } : UNKNOWN_SCREEN;
  } catch {
    return UNKNOWN_SCREEN;
  }
}

const getPrimaryDisplay = () => {
  requireReady("screen");
  workArea ??= readWorkArea();
  return { workArea };
};

/** Only knows the screen of the last window. */
export const screen = { getPrimaryDisplay, getAllDisplays: () => [getPrimaryDisplay()] };

export function noteWorkArea(next: Rectangle): void {
  if (JSON.stringify(getPrimaryDisplay().workArea) !== JSON.stringify(next)) {
    workArea = next;
    writeWhole(file(), next);
  }
}
