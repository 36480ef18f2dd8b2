import { type ChildProcess, spawn } from "node:child_process";
import { Readable, Writable } from "node:stream";
import type { Rectangle } from "electron";
import { reportToTest } from "../controls";
import { settings, usesLocalService } from "../settings";
import { DevTools } from "./devtools";

export interface BrowserOptions {
  profile: string;
  bounds: Rectangle;
  switches: readonly string[];
  host: string;
}

export interface Browser {
  devtools: DevTools;
  /** Settles when all its processes are gone, with the reason unless it ended in order. */
  ended: Promise<string | null>;
  kill(): void;
}

const QUIET = [
  "--no-first-run",
  "--no-default-browser-check",
  "--disable-background-networking",
  "--disable-component-update",
  "--disable-sync",
  "--disable-quic",
  "--disable-features=MediaRouter",
  "--hide-crash-restore-bubble",
  "--password-store=basic",
];

/** Otherwise a call's media leave from the machine's outer address, and without one never connect. */
const MEDIA_ON_LOOPBACK = [
  "--allow-loopback-in-peer-connection",
  "--webrtc-ip-handling-policy=default_public_interface_only",
];

/** The user has chosen in the client's own picker. The browser's would ask again, and headless wait for ever. */
const WITHOUT_SCREEN_PICKER = settings.headless
  ? ["--use-fake-ui-for-media-stream"]
  : ["--auto-select-screen-capture-source", "--auto-accept-this-tab-capture"];

/** Empty, in the colour of the system's theme, until the window's own page is there. */
const FIRST_PAGE = '<meta name="color-scheme" content="light dark"><title>Tarnivex</title>';

const DEBUGGER_LINE = /^DevTools listening on (ws:\S+)/m;

const PIPE_IN = 3;
const PIPE_OUT = 4;

function writeArguments({ profile, bounds, switches, host }: BrowserOptions): string[] {
  return [
    ...QUIET,
    // Nothing that listens on this machine may answer for the client's own origin.
    `--host-resolver-rules=MAP ${host} ~NOTFOUND`,
    `--user-data-dir=${profile}`,
    `--lang=${Intl.DateTimeFormat().resolvedOptions().locale}`,
    `--window-position=${bounds.x},${bounds.y}`,
    `--window-size=${bounds.width},${bounds.height}`,
    "--remote-debugging-pipe",
    ...(settings.debugPort ? ["--remote-debugging-port=0"] : []),
    ...(settings.headless ? ["--headless", "--screen-info={1920x1080}"] : []),
    ...(usesLocalService() ? MEDIA_ON_LOOPBACK : []),
    ...(settings.fakeDevices ? ["--use-fake-device-for-media-stream"] : []),
    ...WITHOUT_SCREEN_PICKER,
    // The browser refuses its sandbox to root, and warns in a bar that it does without.
    ...(process.getuid?.() === 0 ? ["--no-sandbox", "--test-type"] : []),
    ...switches,
    // Only with an address that a page may have does the window come without an address bar.
    `--app=data:text/html,${encodeURIComponent(FIRST_PAGE)}`,
  ];
}

function watchErrors(child: ChildProcess): () => string {
  let text = "";
  child.stderr?.on("data", (chunk: Buffer) => {
    text = (text + chunk).slice(-10_000);
    const address = settings.debugPort ? DEBUGGER_LINE.exec(text)?.[1] : undefined;
    if (address) {
      reportToTest({ type: "debugger", address });
      text = "";
    }
  });
  return () => text;
}

/** One helper process that hangs would otherwise hold up the end. */
function killWithHelpers(child: ChildProcess): void {
  try {
    if (child.pid) {
      process.kill(-child.pid, "SIGKILL");
    }
  } catch {
    // Windows knows no process groups.
    child.kill("SIGKILL");
  }
}

export function startBrowser(options: BrowserOptions): Browser {
  const path = settings.browser;
  if (!path) {
    throw new Error("Set TARNIVEX_BROWSER to the path of an installed Chromium, Chrome or Edge.");
  }
  const child = spawn(path, writeArguments(options), {
    stdio: ["ignore", "ignore", "pipe", "pipe", "pipe"],
    // Otherwise Ctrl+C in the terminal ends the browser before its pages have had their last word.
    detached: true,
  });
  const errors = watchErrors(child);
  const [input, output] = [child.stdio[PIPE_IN], child.stdio[PIPE_OUT]];
  if (!(input instanceof Writable && output instanceof Readable)) {
    throw new Error("The browser could not be reached over its pipe");
  }
  const ended = new Promise<string | null>((resolve) => {
    child.once("error", (failure) => resolve(`The browser could not be started: ${failure.message}`));
    // The helper processes share its error output, and may live and write to the profile a moment longer.
    child.once("close", (code) => resolve(code ? `The browser ended with code ${code}\n${errors()}` : null));
  });
  return { devtools: new DevTools(input, output), ended, kill: () => killWithHelpers(child) };
}
