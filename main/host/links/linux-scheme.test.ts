import { mkdirSync, mkdtempSync, readFileSync, rmSync, statSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, expect, it, vi } from "vitest";
import { installLinuxProtocolHandler } from "./linux-scheme";

const folder = mkdtempSync(join(tmpdir(), "tarnivex-scheme-"));
afterAll(() => rmSync(folder, { recursive: true }));

it.runIf(process.platform === "linux")("registers the client for its links on Linux, only once", async () => {
  const tools = join(folder, "bin");
  const calls = join(folder, "calls");
  mkdirSync(tools);
  for (const tool of ["update-desktop-database", "xdg-mime"]) {
    writeFileSync(join(tools, tool), `#!/bin/sh\necho ${tool} "$@" >> ${calls}\n`, { mode: 0o755 });
  }
  vi.stubEnv("PATH", `${tools}:${process.env.PATH}`);
  const install = (launcher: string) => installLinuxProtocolHandler(launcher, { dataHome: folder, configHome: folder });

  expect(await install("/opt/Tarnivex 1.AppImage")).toBe("installed");
  expect(await install("/opt/Tarnivex 1.AppImage")).toBe("unchanged");
  expect(readFileSync(calls, "utf8")).toBe(
    `update-desktop-database ${folder}/applications\nxdg-mime default tarnivex.desktop x-scheme-handler/tarnivex\n`,
  );
  const entry = join(folder, "applications/tarnivex.desktop");
  expect(readFileSync(entry, "utf8")).toContain('Exec="/opt/Tarnivex 1.AppImage" %U\n');
  expect(statSync(entry).mode & 0o777).toBe(0o644);
  expect(await install("/opt/Tarnivex.AppImage")).toBe("installed");
});
