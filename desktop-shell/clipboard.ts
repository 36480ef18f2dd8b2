import type { Clipboard } from "electron";
import type { Part } from "./part";
import { grantPermissions } from "./permissions";
import { openWindows } from "./window/open-windows";

/** The clipboard can only be accessed through a page, which has the permission only meanwhile. */
async function askPage(call: string): Promise<unknown> {
  const [window] = openWindows();
  if (!window) {
    throw new Error("There is no clipboard without a window");
  }
  const { webContents } = window;
  await webContents.use((page) => grantPermissions(page, ["clipboardReadWrite", "clipboardSanitizedWrite"]));
  try {
    return await webContents.executeJavaScript(`navigator.clipboard.${call}`, true);
  } finally {
    await webContents.use((page) => grantPermissions(page));
  }
}

let last: Promise<unknown> = Promise.resolve();

/** One after another, because each call ends by taking back the permission. */
function inTurn(call: string): Promise<unknown> {
  const answer = last.then(() => askPage(call));
  last = answer.catch(() => {});
  return answer;
}

export const clipboard = {
  readText: async () => String(await inTurn("readText()")),
  async writeText(text: string): Promise<void> {
    await inTurn(`writeText(${JSON.stringify(text)})`);
  },
};
clipboard satisfies Part<Clipboard, "readText" | "writeText">;
