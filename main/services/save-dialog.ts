import { dialog, type FileFilter } from "electron";
import { getMainWindow } from "../host/main-window";

/** Null when the user saves nothing. Names come from other people, so of a path only its last part is proposed. */
export async function askSavePath(name: string, filters: FileFilter[] = []): Promise<string | null> {
  const options = { defaultPath: name.split(/[\\/]/).at(-1) ?? "", filters };
  const window = getMainWindow();
  const answer = await (window ? dialog.showSaveDialog(window, options) : dialog.showSaveDialog(options));
  return answer.canceled || !answer.filePath ? null : answer.filePath;
}
