import { mkdirSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { buildWith } from "../own-build";

/** Runs in the page and marks the moment when the sign-in form or the first task has been painted. */
function probe() {
  const changes = new MutationObserver(() => {
    if (document.querySelector("input[type=password], [data-task-id]")) {
      changes.disconnect();
      // A timer would wait for the answers that have arrived during the frame.
      requestAnimationFrame(() => {
        void scheduler.postTask(() => performance.mark("stands"), { priority: "user-blocking" });
      });
    }
  });
  changes.observe(document, { childList: true, subtree: true });
}

const writeProbe = (folder: string) => writeFileSync(join(folder, "probe.js"), `(${probe})()`);

/** Writes an application that only shows one field: no client can start faster than this. Returns its main script. */
export function writeEmptyWindow(folder: string): string {
  mkdirSync(folder);
  writeProbe(folder);
  writeFileSync(join(folder, "index.html"), '<!doctype html><script src="probe.js"></script><input type="password">');
  writeFileSync(
    join(folder, "main.cjs"),
    `const { readFile } = require("node:fs/promises");
     const { app, BrowserWindow, protocol } = require("electron");
     protocol.registerSchemesAsPrivileged([{ scheme: "empty", privileges: { standard: true, secure: true } }]);
     app.whenReady().then(() => {
       protocol.handle("empty", async ({ url }) => {
         const type = url.endsWith(".js") ? "text/javascript" : "text/html";
         return new Response(await readFile(__dirname + new URL(url).pathname), { headers: { "Content-Type": type } });
       });
       new BrowserWindow({ width: 1280, height: 800 }).loadURL("empty://window/index.html");
     });`,
  );
  return join(folder, "main.cjs");
}

/**
 * Builds the client with the probe and without the splash's minimum time, which can't be subtracted afterwards because
 * the client continues to load during it. Returns its main script.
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
