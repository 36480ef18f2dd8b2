import { existsSync, mkdirSync } from "node:fs";
import { homedir } from "node:os";
import { basename, join, parse } from "node:path";
import { setImmediate } from "node:timers/promises";
import type { BaseWindow, SaveDialogOptions, SaveDialogReturnValue } from "electron";
import { reportToTest } from "./controls";

let nextPath: string | null = null;

/** Tells what the next dialog answers; without it the user cancels. */
export function setNextSavePath(path: string | null): void {
  nextPath = path;
}

/** There is no such window here: files go to the downloads folder, beside what is there already. */
function freePlace(proposed: string): string {
  const folder = join(homedir(), "Downloads");
  mkdirSync(folder, { recursive: true });
  const { name, ext } = parse(basename(proposed) || "file");
  let place = join(folder, name + ext);
  for (let count = 2; existsSync(place); count += 1) {
    place = join(folder, `${name} (${count})${ext}`);
  }
  console.log(`Saved as ${place}`);
  return place;
}

export async function showSaveDialog(
  ...given: [BaseWindow, SaveDialogOptions] | [SaveDialogOptions]
): Promise<SaveDialogReturnValue> {
  const { defaultPath = "", filters = [] } = given.length === 2 ? given[1] : given[0];
  const underTest = reportToTest({ type: "saveDialog", defaultPath, filters });
  // A test's answer comes through another pipe than the page's request: one whole turn of the event loop reads it.
  await setImmediate();
  await setImmediate();
  const filePath = underTest ? nextPath : freePlace(defaultPath);
  nextPath = null;
  return { canceled: filePath === null, filePath: filePath ?? "" };
}
