import { fileURLToPath } from "node:url";
import { defineConfig } from "vitest/config";

import { PATIENCE_MS } from "./patience.mjs";

/** The files for two other modes: "screens" takes pictures and "bench" measures. Without a mode, the tests run. */
const FILES: Record<string, string> = { screens: "e2e/screens/*.screens.ts", bench: "e2e/bench/*.bench.ts" };

export default defineConfig(({ mode }) => ({
  resolve: { alias: { "@shared": fileURLToPath(new URL("../shared", import.meta.url)) } },
  test: {
    root: fileURLToPath(new URL("..", import.meta.url)),
    globalSetup: "e2e/client-texts.ts",
    include: [FILES[mode] ?? "e2e/**/*.test.ts"],
    // The files share their modules, which keep no state. Loading them anew for each file would take long.
    isolate: false,
    testTimeout: mode in FILES ? 600_000 : 120_000,
    hookTimeout: 60_000,
    expect: { poll: { timeout: PATIENCE_MS } },
    maxWorkers: { bench: 1, screens: 2 }[mode] ?? 4,
    ...(mode === "bench" && { reporters: ["dot"], disableConsoleIntercept: true }),
  },
}));
