// Builds the client and drives its window for people to look at or to measure: screens [folder], bench.
import { spawnSync } from "node:child_process";
import { join } from "node:path";
import { requireBrowser } from "./browser.mjs";
import { ensurePackages, root } from "./packages.mjs";

const [mode, folder = join(root, ".local/screens")] = process.argv.slice(2);

ensurePackages();
const { build } = await import("./build.mjs");
await build();
const vitest = join(root, "node_modules/vitest/vitest.mjs");
const { status } = spawnSync(process.execPath, [vitest, "run", "--config", "e2e/vitest.config.ts", "--mode", mode], {
  cwd: root,
  stdio: "inherit",
  env: { ...process.env, TARNIVEX_BROWSER: requireBrowser(), TARNIVEX_SCREENS: folder },
});
process.exit(status ?? 1);
