import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { protocol } from "electron";
import { afterAll, expect, it, vi } from "vitest";
import { serveInterface } from "./interface-files";

const outside = mkdtempSync(join(tmpdir(), "tarnivex-files-"));
const folder = join(outside, "interface");
const bytes = Buffer.from([0, 255, 10, 13, 200]);
mkdirSync(join(folder, "assets"), { recursive: true });
writeFileSync(join(folder, "assets/font one.woff2"), bytes);
writeFileSync(join(outside, "secret.txt"), "secret");
writeFileSync(`${folder}-secret.txt`, "secret");
afterAll(() => rmSync(outside, { recursive: true }));

const handle = vi.spyOn(protocol, "handle").mockReturnValue();
serveInterface("default-src 'self'", folder);
const ask = async (path: string) => {
  const [scheme, handler] = handle.mock.calls[0] ?? expect.unreachable("Nothing is served");
  return handler(new Request(`${scheme}://window${path}`));
};

it("serves the interface's files unchanged, with their type and the content policy", async () => {
  const response = await ask("/assets/font%20one.woff2?v=2#top");
  expect(Buffer.from(await response.arrayBuffer())).toEqual(bytes);
  expect(Object.fromEntries(response.headers)).toEqual({
    "content-security-policy": "default-src 'self'",
    "content-type": "font/woff2",
  });
});

it.each([
  "/missing.js",
  "/assets",
  "/",
  "/..%2fsecret.txt",
  "/assets/..%2f..%2fsecret.txt",
  "/..%2finterface-secret.txt",
  "/%00",
  "/%ff",
])("serves no file of the interface for the address %s", async (path) => {
  expect((await ask(path)).status).toBe(404);
});
