import type { SavedFile } from "@shared/ipc/transfer-requests";
import { dialog, type FileFilter } from "electron";
import { getMainWindow } from "../host/window/main-window";

/** Returns null if the user cancels. Names come from other people, so only the last part of a path is suggested. */
async function askSavePath(name: string, filters: FileFilter[]): Promise<string | null> {
  const options = { defaultPath: name.split(/[\\/]/).at(-1) ?? "", filters };
  const window = getMainWindow();
  const answer = await (window ? dialog.showSaveDialog(window, options) : dialog.showSaveDialog(options));
  return answer.canceled || !answer.filePath ? null : answer.filePath;
}

/** Asks where to save, and creates the file only after that. */
export async function saveFile(
  name: string,
  write: (filePath: string) => Promise<void>,
  filters: FileFilter[] = [],
): Promise<SavedFile> {
  const filePath = await askSavePath(name, filters);
  if (filePath === null) {
    return { saved: false };
  }
  await write(filePath);
  return { saved: true, filePath };
}
