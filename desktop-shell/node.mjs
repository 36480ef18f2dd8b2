import { fileURLToPath } from "node:url";

const name = process.platform === "win32" ? "node.exe" : "node";

/** Runs the main process, because the installed Node may be older than the one in Electron. */
export const ELECTRONS_NODE = fileURLToPath(new URL(`../node_modules/node/bin/${name}`, import.meta.url));
