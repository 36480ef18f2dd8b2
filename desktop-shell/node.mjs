import { existsSync } from "node:fs";
import { fileURLToPath } from "node:url";

const name = process.platform === "win32" ? "node.exe" : "node";
const electronsNode = fileURLToPath(new URL(`../node_modules/node/bin/${name}`, import.meta.url));

/**
 * Runs the main process, because the installed Node may be older than the one in Electron. Where npm may not run the
 * packages' scripts, only the installed one is there.
 */
export const findElectronsNode = () => (existsSync(electronsNode) ? electronsNode : process.execPath);
