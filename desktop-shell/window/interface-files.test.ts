import { mkdirSync, mkdtempSync, rmSync, symlinkSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, expect, it } from "vitest";
import { readInterfaceFile } from "./interface-files";

const outside = mkdtempSync(join(tmpdir(), "tarnivex-files-"));
const folder = join(outside, "interface");
const bytes = Buffer.from([0, 255, 10, 13, 200]);

mkdirSync(join(folder, "assets"), { recursive: true });
writeFileSync(join(folder, "assets/font one.woff2"), bytes);
writeFileSync(join(outside, "secret.txt"), "secret");
writeFileSync(`${folder}-secret.txt`, "secret");
symlinkSync(join(outside, "secret.txt"), join(folder, "link.txt"));
afterAll(() => rmSync(outside, { recursive: true }));

it("reads a file byte by byte, with its type", async () => {
  const file = await readInterfaceFile(folder, "http://app.localhost/assets/font%20one.woff2?v=2#top");
  expect(file).toEqual({ type: "font/woff2", body: bytes });
});

it.each([
  "/missing.js",
  "/assets",
  "/",
  "/..%2fsecret.txt",
  "/assets/..%2f..%2fsecret.txt",
  "/..%2finterface-secret.txt",
  "/link.txt",
  "/%00",
  "/%ff",
])("has nothing at %s", async (path) => {
  expect(await readInterfaceFile(folder, `http://app.localhost${path}`)).toBeNull();
});
