import type { SavedFile } from "@shared/ipc/transfer-requests";
import { dialog, type FileFilter } from "electron";
import { getMainWindow } from "../host/window/main-window";

/** Null when the user saves nothing. Names come from other people, so of a path only its last part is proposed. */
async function askSavePath(name: string, filters: FileFilter[]): Promise<string | null> {
  const options = { defaultPath: name.split(/[\\/]/).at(-1) ?? "", filters };
  const window = getMainWindow();
  const answer = await (window ? dialog.showSaveDialog(window, options) : dialog.showSaveDialog(options));
  return answer.canceled || !answer.filePath ? null : answer.filePath;
}

/** Asks the user for a place, and begins with the file only then. */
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
