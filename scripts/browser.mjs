// Finds the browser that runs the client if Electron's binary is missing.
import { spawnSync } from "node:child_process";
import { join } from "node:path";
import { findCommand, installDebianPackages, runs } from "./debian.mjs";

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

export const findBrowser = () => NAMES.flatMap(findCommand)[0] ?? PLACES[process.platform]?.find(runs);

/** Returns the path of a browser. If there is none and it can't be installed, the process ends with a message. */
export function requireBrowser() {
  const setting = process.env.TARNIVEX_BROWSER;
  if (setting) {
    if (runs(setting)) {
      return setting;
    }
    console.error(`TARNIVEX_BROWSER names no program that can be run: ${setting}`);
    process.exit(1);
  }
  const found = findBrowser() ?? (installDebianPackages("chromium") ? findBrowser() : undefined);
  if (found) {
    ensureFonts();
    return found;
  }
  console.error(
    "No browser found: install Chromium, Chrome or Edge (on Debian: sudo apt-get install chromium), then start again.",
  );
  process.exit(1);
}

/** Debian's Chromium comes without these fonts and shows boxes instead of the characters. */
const FONTS = [
  { package: "fonts-noto-color-emoji", shows: ":charset=1f44d:color=true" },
  { package: "fonts-noto-cjk", shows: ":lang=zh-cn" },
];

function ensureFonts() {
  const missing = FONTS.filter(({ shows }) => {
    const fonts = spawnSync("fc-list", [shows], { encoding: "utf8" });
    return fonts.status === 0 && fonts.stdout.trim() === "";
  }).map((font) => font.package);
  if (missing.length > 0) {
    try {
      installDebianPackages(...missing);
    } catch {
      console.warn(`Could not install ${missing.join(" and ")}: what they draw will show as boxes.`);
    }
  }
}
