import { readFileSync } from "node:fs";
import { readdir, stat } from "node:fs/promises";
import { homedir } from "node:os";
import { join } from "node:path";
import { app } from "electron";

const DEFAULT_POLL_INTERVAL_MS = 1000;

function getUpdaterBaseCachePath(): string {
  switch (process.platform) {
    case "win32":
      return process.env.LOCALAPPDATA || join(homedir(), "AppData/Local");
    case "darwin":
      return join(homedir(), "Library/Caches");
    default:
      return process.env.XDG_CACHE_HOME || join(homedir(), ".cache");
  }
}

/** Reads the folder's name from the configuration that the packager wrote. */
export const parseUpdaterCacheDirName = (config: string): string | null =>
  /^updaterCacheDirName:\s*(['"]?)(.+?)\1\s*$/m.exec(config)?.[2] ?? null;

function readCacheDirName(): string | null {
  try {
    return parseUpdaterCacheDirName(readFileSync(join(process.resourcesPath, "app-update.yml"), "utf8"));
  } catch {
    return null;
  }
}

const resolveUpdaterPendingDir = (): string =>
  join(getUpdaterBaseCachePath(), readCacheDirName() ?? app.getName(), "pending");

async function sumDirectoryFileBytes(folder: string): Promise<number> {
  const entries = await readdir(folder, { withFileTypes: true }).catch(() => []);
  const sizes = entries
    .filter((entry) => entry.isFile())
    .map(({ name }) =>
      stat(join(folder, name)).then(
        ({ size }) => size,
        () => 0,
      ),
    );
  return (await Promise.all(sizes)).reduce((sum, size) => sum + size, 0);
}

/**
 * Measures the downloaded file every second, because the updater seldom reports its progress. Returns a function that
 * stops it.
 */
export function startDownloadProgressPolling(report: (bytes: number) => void): () => void {
  const folder = resolveUpdaterPendingDir();
  /** The folder's size at the last measurement. The first one only notes what was there before. */
  let known: number | null = null;
  let stopped = false;

  const measure = async () => {
    const size = await sumDirectoryFileBytes(folder);
    const hasChanged = known !== null && size !== known;
    known = size;
    if (!stopped && hasChanged && size > 0) {
      report(size);
    }
  };

  void measure();
  const timer = setInterval(measure, DEFAULT_POLL_INTERVAL_MS);
  return () => {
    stopped = true;
    clearInterval(timer);
  };
}
