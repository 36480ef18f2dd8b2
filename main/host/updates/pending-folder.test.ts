import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, expect, it, vi } from "vitest";
import { parseUpdaterCacheDirName, startDownloadProgressPolling } from "./pending-folder";

const folder = mkdtempSync(join(tmpdir(), "tarnivex-pending-"));
afterAll(() => rmSync(folder, { recursive: true }));

it.each([
  ["provider: generic\nupdaterCacheDirName: tarnivex-updater\n", "tarnivex-updater"],
  ["updaterCacheDirName: 'my updates'\r\n", "my updates"],
  ["provider: generic", null],
])("finds the folder for downloaded updates in %j: %s", (config, name) =>
  expect(parseUpdaterCacheDirName(config)).toBe(name),
);

it.runIf(process.platform === "linux")(
  "reports the progress of a download by what is written to its folder",
  async () => {
    vi.stubEnv("XDG_CACHE_HOME", folder);
    const resources = Object.getOwnPropertyDescriptor(process, "resourcesPath");
    Object.defineProperty(process, "resourcesPath", { value: folder, configurable: true });
    writeFileSync(join(folder, "app-update.yml"), "updaterCacheDirName: updates");
    const pending = join(folder, "updates/pending");
    mkdirSync(join(pending, "blocks"), { recursive: true });
    const write = (bytes: number) => writeFileSync(join(pending, "installer"), "x".repeat(bytes));

    write(10);
    const reported: number[] = [];
    const interval = vi.spyOn(globalThis, "setInterval").mockReturnThis();
    const stop = startDownloadProgressPolling((bytes) => reported.push(bytes));
    const measure = async () => interval.mock.lastCall?.[0]();
    await measure();
    for (const bytes of [25, 25, 5, 40]) {
      write(bytes);
      await measure();
    }
    stop();
    write(60);
    await measure();
    interval.mockRestore();
    Object.defineProperty(process, "resourcesPath", resources ?? { value: undefined, configurable: true });
    expect(reported).toEqual([25, 5, 40]);
  },
);
