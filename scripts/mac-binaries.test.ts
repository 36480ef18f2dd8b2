import { mkdirSync, mkdtempSync, readdirSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, it, onTestFinished } from "vitest";
import { addLanguagesAndLicences, findMissingMacBinary, macElectronDist } from "./mac-binaries.mjs";

it("packages the client for both kinds of Mac, and says which binaries are missing", () => {
  const folder = mkdtempSync(join(tmpdir(), "tarnivex-mac-"));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const dist = join(folder, "dist");
  const findMissing = () => findMissingMacBinary(dist, folder, "arm64");
  expect(findMissing()).toContain(`darwin-x64 into ${dist}-x64`);
  const folderFor = macElectronDist(dist, "arm64");
  mkdirSync(folderFor({ arch: "x64" }));
  writeFileSync(join(folderFor({ arch: "x64" }), "version"), "");
  expect(findMissing()).toContain("npm install --no-save --include=dev --force @napi-rs/keyring-darwin-x64");
  mkdirSync(join(folder, "@napi-rs/keyring-darwin-x64"), { recursive: true });
  expect([findMissing(), folderFor({ arch: "arm64" })]).toEqual([null, dist]);
});

it("adds the folders that let a Mac speak other languages, and the licences", () => {
  const folder = mkdtempSync(join(tmpdir(), "tarnivex-mac-"));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const resources = "Electron.app/Contents/Resources";
  for (const language of ["ar", "de"]) {
    mkdirSync(join(folder, resources, `${language}.lproj`), { recursive: true });
  }
  writeFileSync(join(folder, "LICENSE"), "");
  writeFileSync(join(folder, "LICENSES.chromium.html"), "");
  addLanguagesAndLicences(folder, join(folder, "packed"));
  const added = readdirSync(join(folder, "packed", resources)).sort();
  expect(added).toEqual(["LICENSE.electron.txt", "LICENSES.chromium.html", "de.lproj"]);
});
