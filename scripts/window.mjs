// Builds the client and uses its window, to take pictures or to measure: screens [folder], bench [name].
import { spawnSync } from "node:child_process";
import { join } from "node:path";
import { requireBrowser } from "./browser.mjs";
import { ensurePackages, root } from "./packages.mjs";

const [mode, ...rest] = process.argv.slice(2);
const [folder = join(root, ".local/screens"), ...names] = mode === "screens" ? rest : [undefined, ...rest];

ensurePackages();
const { build } = await import("./build.mjs");
await build();
const vitest = join(root, "node_modules/vitest/vitest.mjs");
const args = [vitest, "run", "--config", "e2e/vitest.config.ts", "--mode", mode, ...names];
const { status } = spawnSync(process.execPath, args, {
  cwd: root,
  stdio: "inherit",
  env: { ...process.env, TARNIVEX_BROWSER: requireBrowser(), TARNIVEX_SCREENS: folder },
});
process.exit(status ?? 1);
