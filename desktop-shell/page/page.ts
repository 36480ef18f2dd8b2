import type { FromPage, PageSettings } from "../messages";
import type { OnlyNamesOf } from "../part";
import { contextBridge } from "./context-bridge";
import { createIpcRenderer } from "./ipc-renderer";
import { guardMedia } from "./media";
import { askBeforeOpening } from "./open-window";
import { refuseAsElectron } from "./refusals";
import { watchWindow } from "./watch-window";
import { createWebFrame } from "./web-frame";

type Preload = (require: (name: string) => unknown, process: object, module: { exports: object }) => void;

/** Runs before the page's own code, with the preload script as a function. */
export function start({ toShell, fromShell, ...process }: PageSettings, preload: Preload | null): void {
  const binding: unknown = Reflect.get(globalThis, toShell);
  // Removes the global functions, so that the page and its frames can only use what the preload script exposes.
  Reflect.deleteProperty(globalThis, toShell);
  if (typeof binding !== "function" || window.top !== window) {
    return;
  }
  const tell = (message: FromPage) => {
    binding(JSON.stringify(message));
  };
  const { ipcRenderer, webUtils, receive } = createIpcRenderer(tell);
  Object.defineProperty(globalThis, fromShell, { value: (text: string) => receive(JSON.parse(text)) });
  watchWindow(tell);
  guardMedia(ipcRenderer.invoke);
  refuseAsElectron();
  askBeforeOpening();

  const electron = { contextBridge, ipcRenderer, webFrame: createWebFrame(ipcRenderer.send), webUtils };
  electron satisfies OnlyNamesOf<typeof import("electron/renderer"), typeof electron>;
  const require = (name: string) => {
    if (name !== "electron/renderer") {
      throw new Error(`The desktop shell's preload can't load "${name}"`);
    }
    return electron;
  };
  try {
    preload?.(require, process, { exports: {} });
  } catch (failure) {
    tell({
      type: "trouble",
      text: `Unable to run the preload script: ${failure instanceof Error ? failure.stack : failure}`,
    });
    throw failure;
  }
}
