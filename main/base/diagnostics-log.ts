import { appendFileSync, existsSync, mkdirSync, readFileSync, renameSync, rmSync, statSync } from "node:fs";
import { join } from "node:path";
import type { DiagnosticsRequests, LogFile } from "@shared/ipc/host";
import { app } from "electron";

const LOG_BASENAME = "tarnivex.log";
export const MAX_LOG_BYTES = 2 * 1024 * 1024;
const MAX_ROTATED_FILES = 3;
const MAX_LINE_BYTES = 2048;

/** The second pattern removes the name of the token too, and leaves the closing quote. */
const SECRETS = [
  /Bearer\s+[\w.~+/-]+=*/gi,
  /"?(?:access|refresh)[_-]?token"?\s*[:=]\s*(?:"[^"]*|[^\s,&"]+)/gi,
  /Authorization:\s*\S+/gi,
];

export function sanitizeLogLine(line: string): string {
  const masked = SECRETS.reduce((text, secret) => text.replace(secret, "[REDACTED]"), line);
  const bytes = new TextEncoder().encode(masked);
  if (bytes.length <= MAX_LINE_BYTES) {
    return masked;
  }
  // With `stream`, a character that was cut in half is left out instead of being replaced by a symbol.
  return `${new TextDecoder().decode(bytes.subarray(0, MAX_LINE_BYTES), { stream: true })}…`;
}

let folder: string | null = null;

function getLogDirPath(): string {
  if (folder === null) {
    const path = join(app.getPath("userData"), "logs");
    mkdirSync(path, { recursive: true });
    folder = path;
  }
  return folder;
}

export const getActiveLogPath = (): string => join(getLogDirPath(), LOG_BASENAME);
const rotatedPath = (copy: number) => `${getActiveLogPath()}.${copy}`;

function rotateLogIfNeeded(): void {
  const active = getActiveLogPath();
  if (!existsSync(active) || statSync(active).size < MAX_LOG_BYTES) {
    return;
  }
  rmSync(rotatedPath(MAX_ROTATED_FILES), { force: true });
  for (let copy = MAX_ROTATED_FILES - 1; copy > 0; copy -= 1) {
    if (existsSync(rotatedPath(copy))) {
      renameSync(rotatedPath(copy), rotatedPath(copy + 1));
    }
  }
  renameSync(active, rotatedPath(1));
}

type Level = "info" | "error";

function appendEntry(level: Level, message: string, detail?: string): void {
  rotateLogIfNeeded();
  const parts = [new Date().toISOString(), level.toUpperCase(), sanitizeLogLine(message)];
  if (detail) {
    parts.push(sanitizeLogLine(detail));
  }
  appendFileSync(getActiveLogPath(), `${parts.join(" | ")}\n`);
}

/** Never throws, so that a full disk doesn't keep the client from starting. */
export function writeDiagnosticsLog(level: Level, message: string, detail?: string): void {
  try {
    appendEntry(level, message, detail);
  } catch (failure) {
    console.warn("[diagnostics] Could not write the log.", failure);
  }
}

export function getDiagnosticsLogSummary(): ReturnType<DiagnosticsRequests["getLogSummary"]> {
  const path = getActiveLogPath();
  return existsSync(path) ? { path, sizeBytes: statSync(path).size } : null;
}

/** Returns the newest log file. Right after a rotation, that is a rotated one. */
export function readDiagnosticsLogFileForUpload(): LogFile | null {
  const [newest] = [
    getActiveLogPath(),
    ...Array.from({ length: MAX_ROTATED_FILES }, (_, index) => rotatedPath(index + 1)),
  ]
    .filter((path) => existsSync(path))
    .map((path) => ({ path, changedAt: statSync(path).mtimeMs }))
    .sort((one, other) => other.changedAt - one.changedAt);
  const bytes = newest ? new Uint8Array(readFileSync(newest.path)) : new Uint8Array();
  return bytes.length > 0 ? { filename: LOG_BASENAME, mimeType: "text/plain", bytes } : null;
}

/** Throws if the log can't be written, which the interface then shows. */
export const logRendererDiagnosticsError = (message: string, stack?: string): void =>
  appendEntry("error", `renderer: ${message}`, stack);
