// Finds the browser that runs the client where Electron's binary is absent.
import { execFileSync } from "node:child_process";
import { accessSync, constants } from "node:fs";
import { delimiter, join } from "node:path";

const NAMES = ["chromium", "chromium-browser", "google-chrome-stable", "google-chrome", "microsoft-edge", "msedge"];

const PLACES = {
  darwin: [
    "/Applications/Chromium.app/Contents/MacOS/Chromium",
    "/Applications/Google Chrome.app/Contents/MacOS/Google Chrome",
    "/Applications/Microsoft Edge.app/Contents/MacOS/Microsoft Edge",
  ],
  win32: ["ProgramFiles", "ProgramFiles(x86)", "LocalAppData"].flatMap((folder) =>
    ["Chromium/Application/chrome.exe", "Google/Chrome/Application/chrome.exe", "Microsoft/Edge/Application/msedge.exe"]
      .filter(() => process.env[folder])
      .map((path) => join(process.env[folder], path)),
  ),
};

function runs(path) {
  try {
    accessSync(path, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}

export function findBrowser() {
  const folders = (process.env.PATH ?? "").split(delimiter);
  const candidates = [
    ...NAMES.flatMap((name) => folders.map((folder) => join(folder, name))),
    ...(PLACES[process.platform] ?? []),
  ];
  return candidates.find(runs);
}

const mayInstall = () => process.platform === "linux" && process.getuid?.() === 0 && runs("/usr/bin/apt-get");

/** The path of a browser. Ends the process with one sentence where there is none and none may be installed. */
export function requireBrowser() {
  const setting = process.env.TARNIVEX_BROWSER;
  if (setting) {
    if (runs(setting)) {
      return setting;
    }
    console.error(`TARNIVEX_BROWSER names no program that can be run: ${setting}`);
    process.exit(1);
  }
  const found = findBrowser();
  if (found) {
    return found;
  }
  if (mayInstall()) {
    console.log("Installing a browser (Debian's package chromium) …");
    const env = { ...process.env, DEBIAN_FRONTEND: "noninteractive" };
    const quietly = { stdio: ["ignore", "ignore", "inherit"], env };
    execFileSync("apt-get", ["update", "-qq"], quietly);
    execFileSync("apt-get", ["install", "-y", "-qq", "--no-install-recommends", "chromium"], quietly);
    const installed = findBrowser();
    if (installed) {
      return installed;
    }
  }
  console.error(
    "No browser found: install Chromium, Chrome or Edge (on Debian: sudo apt-get install chromium), then start again.",
  );
  process.exit(1);
}
