import { execFileSync, spawnSync } from "node:child_process";
import { cpSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { extractAll } from "@electron/asar";
import { extractText } from "unpdf";
import { expect, it, onTestFinished } from "vitest";
import { openDesk } from "./client";

const pack = (output: string, settings: NodeJS.ProcessEnv) =>
  spawnSync(process.execPath, ["scripts/package.mjs", output, "--dir"], {
    env: { ...process.env, ...settings },
    encoding: "utf8",
  });

/** Marks the place in Electron's binary where its eight fuses follow, each as one character. */
const FUSES = "dL7pKGdnNz796PbbjQWNKmHXBZaB9tsX\x01\x08";

/**
 * Writes a folder with just the files of Electron that the packager needs. Its binary does nothing, and its fuses only
 * show what the packager has set.
 */
function writeElectronShape(folder: string): string {
  mkdirSync(join(folder, "resources"), { recursive: true });
  writeFileSync(join(folder, "electron"), `#!/bin/sh\n${FUSES}--------`, { mode: 0o755 });
  writeFileSync(join(folder, "version"), "45.0.0");
  return folder;
}

const filesIn = (folder: string) => readdirSync(folder, { recursive: true, encoding: "utf8" });

it.each([
  [{ TARNIVEX_API_BASE_URL: "" }, /^TARNIVEX_API_BASE_URL is not set.*\n$/],
  [{ TARNIVEX_API_BASE_URL: "http://api.example/api/v1" }, /^TARNIVEX_API_BASE_URL needs https:.*\n$/],
  [
    { TARNIVEX_API_BASE_URL: "http://localhost/api/v1", ELECTRON_OVERRIDE_DIST_PATH: "docs" },
    /^Electron's binary.*\n$/,
  ],
])("says in one line what is missing for a package: %j", (settings, line) => {
  expect(pack("never", settings)).toMatchObject({ status: 1, stderr: expect.stringMatching(line) });
});

it.runIf(process.platform === "linux")("packs a client that needs no checkout", { timeout: 300_000 }, async () => {
  const desk = await openDesk();
  const packed = pack(desk.folder, {
    TARNIVEX_API_BASE_URL: desk.apiBaseUrl,
    TARNIVEX_RELEASES_ORIGIN: "http://localhost:9",
    ELECTRON_OVERRIDE_DIST_PATH: writeElectronShape(join(desk.folder, "electron")),
  });
  expect(packed.status, packed.stdout + packed.stderr).toBe(0);

  const unpacked = readdirSync(desk.folder).find((name) => name.endsWith("-unpacked")) ?? "";
  // In this order: running as Node, encrypted cookies, Node's options, its inspector, the archive's integrity, no app
  // outside of the archive, a snapshot of its own, privileges for local files.
  expect(readFileSync(join(desk.folder, unpacked, "tarnivex"), "utf8").split(FUSES)[1]).toBe("0-0001-0");
  const resources = join(desk.folder, unpacked, "resources");
  expect(filesIn(resources)).toEqual(
    expect.arrayContaining([
      "icon.png",
      "licences.txt",
      expect.stringMatching(/^app\.asar\.unpacked\/.*keyring.*\.node$/),
    ]),
  );
  expect(readFileSync(join(resources, "app-update.yml"), "utf8")).toContain(
    "url: http://localhost:9/api/v1/desktop/updates/linux",
  );

  const licences = readFileSync(join(resources, "licences.txt"), "utf8").split("-".repeat(80));
  expect(licences.join()).toMatch(/Inter Project Authors.*^react \d.*MIT License/ms);
  expect(licences.filter((text) => !/permission|permitted|licensed under/i.test(text))).toEqual([]);

  const app = join(desk.folder, "app");
  extractAll(join(resources, "app.asar"), app);
  expect(readdirSync(join(app, "dist"))).toEqual(["bridge", "interface", "main", "passkey-bridge"]);
  // React's development version names the source files.
  const scripts = filesIn(join(app, "dist")).filter((path) => path.endsWith(".js"));
  expect(scripts.filter((path) => readFileSync(join(app, "dist", path), "utf8").includes(process.cwd()))).toEqual([]);
  expect(filesIn(app).filter((path) => /\.map$|^node_modules\/(react|zod|electron)$/.test(path))).toEqual([]);
  // Checked directly, because signing in and exporting use neither: the desktop shell has a keyring of its own.
  execFileSync(process.execPath, ["-e", 'require("@napi-rs/keyring"); require("electron-updater")'], { cwd: app });

  // The desktop shell also finds packages in the folder where it was started, which would hide a missing one.
  const checkout = process.cwd();
  process.chdir(desk.folder);
  onTestFinished(() => process.chdir(checkout));
  cpSync(resources, join(app, "resources"), { recursive: true });
  const { main } = JSON.parse(readFileSync(join(app, "package.json"), "utf8"));
  const { page, tell } = await desk.startSignedIn({
    main: join(app, main),
    env: { TARNIVEX_SHELL_PACKAGED: "1" },
    expectedErrors: /404/,
  });
  // The desktop shell only has this address for a client that has opened one of its own scheme.
  expect(page.url()).toMatch(/^http:\/\/tarnivex\.localhost\/index\.html/);
  const ask = (path: string) =>
    page.evaluate(async (asked) => {
      const { status, headers } = await fetch(asked);
      return { status, policy: headers.get("Content-Security-Policy") };
    }, path);
  expect(await ask("/index.html")).toEqual({ status: 200, policy: expect.stringContaining("script-src 'self';") });
  for (const path of ["/..%2fmain%2fmain.cjs", "/..%2f..%2fpackage.json", `/${encodeURIComponent("/etc/hostname")}`]) {
    expect(await ask(path)).toEqual({ status: 404, policy: null });
  }
  expect(readdirSync(join(desk.folder, "config"))).toContain("Tarnivex");
  const path = join(desk.folder, "export.pdf");
  tell({ type: "savePath", path });
  await page.evaluate(() => window.auth.exportPersonalData({ format: "pdf" }));
  const { text } = await extractText(new Uint8Array(readFileSync(path)));
  expect(text[0]).toContain(desk.user.email);
});
