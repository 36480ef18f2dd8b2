import { existsSync, mkdirSync } from "node:fs";
import { homedir } from "node:os";
import { basename, join, parse } from "node:path";
import { setImmediate } from "node:timers/promises";
import type { BaseWindow, SaveDialogOptions, SaveDialogReturnValue } from "electron";
import { reportToTest } from "./controls";

let nextPath: string | null = null;

/** Sets the answer of the next save dialog. Without one, the user cancels. */
export function setNextSavePath(path: string | null): void {
  nextPath = path;
}

/** The shell has no save dialog, so files go to the downloads folder. Existing files are not overwritten. */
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
  const { defaultPath = "", filters = [], properties } = given.length === 2 ? given[1] : given[0];
  if (!properties?.includes("showOverwriteConfirmation")) {
    throw new Error("Some Linux desktops would overwrite an existing file without a question");
  }
  const underTest = reportToTest({ type: "saveDialog", defaultPath, filters });
  // The test's answer may arrive slightly after the page's request. Waiting for one turn of the event loop is enough.
  await setImmediate();
  await setImmediate();
  const filePath = underTest ? nextPath : freePlace(defaultPath);
  nextPath = null;
  return { canceled: filePath === null, filePath: filePath ?? "" };
}
