import type { Plugin } from "vite";
import { vi } from "vitest";
import { build } from "../scripts/build.mjs";

/** Builds the client as it is shipped into a folder of its own, with a plugin that looks into the interface. */
export async function buildWith(folder: string, plugin: Plugin): Promise<void> {
  // Under a test runner the bundler would take React's development build.
  vi.stubEnv("NODE_ENV", "production");
  await build(folder, [plugin]).finally(vi.unstubAllEnvs);
}
