import type { Clipboard } from "electron";
import type { Part } from "./part";
import { openWindows } from "./window/open-windows";

/** The clipboard can only be accessed through a page. */
async function askPage(call: string): Promise<unknown> {
  const [window] = openWindows();
  if (!window) {
    throw new Error("There is no clipboard without a window");
  }
  return window.webContents.executeJavaScript(`navigator.clipboard.${call}`, true);
}

export const clipboard = {
  readText: async () => String(await askPage("readText()")),
  async writeText(text: string): Promise<void> {
    await askPage(`writeText(${JSON.stringify(text)})`);
  },
};
clipboard satisfies Part<Clipboard, "readText" | "writeText">;
