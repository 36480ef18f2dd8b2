import { readFile, realpath } from "node:fs/promises";
import { extname, join, sep } from "node:path";

const TYPES: Partial<Record<string, string>> = {
  ".html": "text/html; charset=utf-8",
  ".js": "text/javascript; charset=utf-8",
  ".mjs": "text/javascript; charset=utf-8",
  ".css": "text/css; charset=utf-8",
  ".json": "application/json",
  ".map": "application/json",
  ".svg": "image/svg+xml",
  ".png": "image/png",
  ".jpg": "image/jpeg",
  ".gif": "image/gif",
  ".webp": "image/webp",
  ".ico": "image/x-icon",
  ".woff": "font/woff",
  ".woff2": "font/woff2",
  ".ttf": "font/ttf",
  ".wasm": "application/wasm",
  ".mp3": "audio/mpeg",
  ".ogg": "audio/ogg",
  ".txt": "text/plain; charset=utf-8",
};

interface InterfaceFile {
  type: string;
  body: Buffer;
}

/** Reads a file of the built interface. Paths outside of the folder are rejected. */
export async function readInterfaceFile(folder: string, address: string): Promise<InterfaceFile | null> {
  try {
    const root = await realpath(folder);
    const file = await realpath(join(root, decodeURIComponent(new URL(address).pathname)));
    if (!file.startsWith(root + sep)) {
      return null;
    }
    return { type: TYPES[extname(file)] ?? "application/octet-stream", body: await readFile(file) };
  } catch {
    return null;
  }
}
