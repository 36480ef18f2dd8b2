import type { Plugin } from "vite";
import { vi } from "vitest";
import { build } from "../scripts/build.mjs";

/** Builds the client as it is shipped into the given folder, with an additional plugin for the interface. */
export async function buildWith(folder: string, plugin: Plugin): Promise<void> {
  // With the test runner's environment, the build would contain React's development version.
  vi.stubEnv("NODE_ENV", "production");
  await build(folder, [plugin]).finally(vi.unstubAllEnvs);
}
