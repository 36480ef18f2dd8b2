import { readFile } from "node:fs/promises";
import { extname, join, sep } from "node:path";
import { protocol } from "electron";

const SCHEME = "tarnivex-interface";
export const INTERFACE_PAGE = `${SCHEME}://window/index.html`;

const FOLDER = join(__dirname, "../interface");

const TYPES: Partial<Record<string, string>> = {
  ".html": "text/html; charset=utf-8",
  ".js": "text/javascript; charset=utf-8",
  ".css": "text/css; charset=utf-8",
  ".svg": "image/svg+xml",
  ".png": "image/png",
  ".woff2": "font/woff2",
};

/**
 * Gives the interface an origin of its own. As a local file, it could read all other files of the user. Has to be
 * called before the app is ready.
 */
export function registerInterfaceScheme(): void {
  const privileges = { standard: true, secure: true, supportFetchAPI: true, codeCache: true };
  protocol.registerSchemesAsPrivileged([{ scheme: SCHEME, privileges }]);
}

async function readInterfaceFile(folder: string, address: string, policy: string): Promise<Response> {
  try {
    const file = join(folder, decodeURIComponent(new URL(address).pathname));
    if (file.startsWith(folder + sep)) {
      const type = TYPES[extname(file)] ?? "application/octet-stream";
      return new Response(await readFile(file), {
        headers: { "Content-Type": type, "Content-Security-Policy": policy },
      });
    }
  } catch {
    // There is no such file.
  }
  return new Response(null, { status: 404 });
}

/** Serves the files of the built interface, and no others. */
export function serveInterface(policy: string, folder = FOLDER): void {
  protocol.handle(SCHEME, ({ url }) => readInterfaceFile(folder, url, policy));
}
