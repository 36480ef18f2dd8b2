import type { UpdateStatus } from "@shared/updates";
import { expect, it } from "vitest";
import { resolveAboutUpdateRow } from "./about-update-row";
import { formatDownloadBytes, formatDownloadProgressLabel } from "./download-progress";

const MIB = 1024 ** 2;

it.each([
  [0, 0, 0, "Connecting to update server…"],
  [0, 0, 100 * MIB, "Downloading…"],
  [40, 40 * MIB, 100 * MIB, "40% (40.0 MB of 100.0 MB)"],
  [40, 0, 0, "40% downloaded"],
  [0, 2048, 0, "2 KB downloaded"],
])("a download at %i%% with %i of %i bytes reads %s", (percent, transferred, total, label) => {
  expect(formatDownloadProgressLabel(percent, transferred, total)).toBe(label);
});

it.each([
  [1023, "1023 B"],
  [1024, "1 KB"],
  [MIB, "1.0 MB"],
])("%i bytes read %s", (bytes, text) => expect(formatDownloadBytes(bytes)).toBe(text));

const checkedAt = "2026-12-26T09:00:00.000Z";
const ROWS: [UpdateStatus, string, string][] = [
  [{ state: "idle" }, "Updates are checked automatically", "check"],
  [{ state: "available", version: "1.1.0", checkedAt }, "Tarnivex 1.1.0 is available · checked on Monday", "download"],
  [{ state: "not-available", checkedAt }, "You're up to date · checked on Monday", "check"],
  [{ state: "downloading", percent: 0, transferred: 0, total: 0 }, "Connecting to update server…", "none"],
  [{ state: "downloaded", version: "1.1.0" }, "1.1.0 is ready. It installs when you restart.", "restart"],
  [{ state: "error", message: "", source: "download", checkedAt }, "Couldn't download the update · on monday", "retry"],
  [{ state: "error", message: "" }, "Couldn't check for updates", "retry"],
];

it.each(ROWS)("%j is told as %s", (status, description, action) => {
  expect(resolveAboutUpdateRow(status, null, () => "On Monday")).toMatchObject({ description, action });
  expect(resolveAboutUpdateRow(status, { autoDownload: true, supported: false }, () => "")).toMatchObject({
    description: "Updates are off in development builds",
    action: "none",
  });
});
