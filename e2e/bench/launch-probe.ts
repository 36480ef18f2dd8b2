import { mkdirSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { buildWith } from "../own-build";

/** Runs in the page: marks the end of the first frame that holds a password field or a task. */
function probe() {
  const changes = new MutationObserver(() => {
    if (document.querySelector("input[type=password], [data-task-id]")) {
      changes.disconnect();
      requestAnimationFrame(() => setTimeout(() => performance.mark("stands")));
    }
  });
  changes.observe(document, { childList: true, subtree: true });
}

const writeProbe = (folder: string) => writeFileSync(join(folder, "probe.js"), `(${probe})()`);

/** The same shell with one field in it: what no client could be faster than. Answers its main script. */
export function writeEmptyWindow(folder: string): string {
  mkdirSync(folder);
  writeProbe(folder);
  writeFileSync(join(folder, "index.html"), '<!doctype html><script src="probe.js"></script><input type="password">');
  writeFileSync(
    join(folder, "main.cjs"),
    `const { app, BrowserWindow } = require("electron");
     app.whenReady().then(() => new BrowserWindow({ width: 1280, height: 800 }).loadFile(__dirname + "/index.html"));`,
  );
  return join(folder, "main.cjs");
}

/**
 * The client with the probe, and with a splash that has no least time: subtracting that time afterwards would also
 * subtract the work that is done during it. Answers its main script.
 */
export async function buildProbedClient(folder: string): Promise<string> {
  let shortened = false;
  await buildWith(folder, {
    name: "launch-probe",
    transformIndexHtml: () => [{ tag: "script", attrs: { src: "./probe.js" }, injectTo: "head-prepend" }],
    transform: (code) =>
      code.replace(/(?<=const BOOT_MIN_SPLASH_MS = )\d+/, () => {
        shortened = true;
        return "0";
      }),
  });
  if (!shortened) {
    throw new Error("The splash's least time was not found");
  }
  writeProbe(join(folder, "interface"));
  return join(folder, "main/main.cjs");
}
