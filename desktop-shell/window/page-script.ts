import { readFileSync } from "node:fs";
import { join } from "node:path";
import type { PageSettings } from "../messages";
import { settings } from "../settings";

/** Combines the shell's script for the page and the preload script. It runs before the page's own code. */
export function writePageScript(page: PageSettings, preload: string | undefined): string {
  let bridge = "null";
  if (preload) {
    try {
      const code = readFileSync(preload, "utf8");
      bridge = `(require, process, module) => { const { exports } = module; const global = globalThis;\n${code}\n}`;
    } catch (failure) {
      console.error(`Unable to load preload script: ${preload}\n${failure}`);
    }
  }
  const half = readFileSync(join(import.meta.dirname, "..", "shell-page", "page.cjs"), "utf8");
  return `${settings.pageScript}
;(() => { const module = { exports: {} }; const { exports } = module;
${half}
module.exports.start(${JSON.stringify(page)}, ${bridge});
})();`;
}
