import { appendFileSync, mkdtempSync, readdirSync, readFileSync, rmSync, utimesSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, beforeEach, expect, it, vi } from "vitest";

const userData = mkdtempSync(join(tmpdir(), "tarnivex-log-"));
const folder = join(userData, "logs");
vi.mock("electron", () => ({ app: { getPath: () => userData } }));
afterAll(() => rmSync(userData, { recursive: true, force: true }));

let log: typeof import("./diagnostics-log");
beforeEach(async () => {
  rmSync(folder, { recursive: true, force: true });
  vi.resetModules();
  log = await import("./diagnostics-log");
});

it.each([
  ["Authorization: Bearer abc.def-_~+/==", "[REDACTED]"],
  ['sent {"accessToken":"abc def","id":1}', 'sent {[REDACTED]","id":1}'],
  ["/refresh?refresh_token=abc&page=2", "/refresh?[REDACTED]&page=2"],
  ["Access-Token = abc, then more", "[REDACTED], then more"],
  ["€".repeat(1500), `${"€".repeat(682)}…`],
  ["x".repeat(2048), "x".repeat(2048)],
])("writes no secret and no endless line into the log for %.40s", (line, written) =>
  expect(log.sanitizeLogLine(line)).toBe(written),
);

it("keeps the three previous log files", () => {
  const path = log.getActiveLogPath();
  for (const run of [1, 2, 3, 4, 5]) {
    log.writeDiagnosticsLog("info", `run ${run}`, "");
    appendFileSync(path, "x".repeat(log.MAX_LOG_BYTES));
  }
  log.writeDiagnosticsLog("error", "now", "Error: no\n    at here");
  const files = readdirSync(folder).sort();
  expect(files).toEqual(["tarnivex.log", "tarnivex.log.1", "tarnivex.log.2", "tarnivex.log.3"]);
  expect(files.map((file) => readFileSync(join(folder, file), "utf8").split("\n")[0]?.split(" | ").slice(1))).toEqual([
    ["ERROR", "now", "Error: no"],
    ["INFO", "run 5"],
    ["INFO", "run 4"],
    ["INFO", "run 3"],
  ]);
});

it("uploads the log file that was written last, unless it is empty", () => {
  expect(log.readDiagnosticsLogFileForUpload()).toBeNull();
  for (const [copy, text] of ["old", "newest", "older"].entries()) {
    const path = `${log.getActiveLogPath()}.${copy + 1}`;
    writeFileSync(path, text);
    utimesSync(path, 1000, text === "newest" ? 3000 : 2000);
  }
  const file = log.readDiagnosticsLogFileForUpload();
  expect([file?.filename, new TextDecoder().decode(file?.bytes.buffer)]).toEqual(["tarnivex.log", "newest"]);
  writeFileSync(log.getActiveLogPath(), "");
  expect(log.readDiagnosticsLogFileForUpload()).toBeNull();
});

it("starts the client even if the log can't be written, and tells the page", () => {
  const warn = vi.spyOn(console, "warn").mockImplementation(() => {});
  writeFileSync(folder, "a file where the folder should be");
  log.writeDiagnosticsLog("info", "started");
  expect(warn).toHaveBeenCalledOnce();
  expect(() => log.logRendererDiagnosticsError("broken")).toThrow();
});
