import {
  type FSWatcher,
  linkSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  watch,
  writeFileSync,
} from "node:fs";
import { join } from "node:path";
import { userDataFolder } from "./application";
import { writeWhole } from "./write-whole";

export interface Launch {
  argv: string[];
  cwd: string;
  data: unknown;
}

let watcher: FSWatcher | null = null;

const files = () => {
  const folder = userDataFolder();
  return { lock: join(folder, "instance.lock"), launches: join(folder, "launches") };
};

const hasCode = (failure: unknown, code: string) =>
  failure instanceof Error && "code" in failure && failure.code === code;

const uniqueName = () => `${process.pid}-${process.hrtime.bigint()}`;

/** Identifies a process by its id and start time, because ids are used again. */
function identify(pid: string): string {
  try {
    const afterName = readFileSync(`/proc/${pid}/stat`, "utf8").split(") ").at(-1) ?? "";
    return `${pid} ${afterName.split(" ")[19]}`;
  } catch {
    return `${pid} `;
  }
}

function isRunning(holder: string): boolean {
  const pid = holder.split(" ")[0] ?? "";
  try {
    process.kill(Number(pid), 0);
  } catch (failure) {
    if (!hasCode(failure, "EPERM")) {
      return false;
    }
  }
  return identify(pid) === holder;
}

function read(file: string): string | null {
  try {
    return readFileSync(file, "utf8");
  } catch {
    return null;
  }
}

/** Creates the lock with a link, so that it is never visible without its content. */
function take(lock: string): boolean {
  const own = `${lock}.${uniqueName()}`;
  writeFileSync(own, identify(`${process.pid}`), { mode: 0o600 });
  try {
    linkSync(own, lock);
    return true;
  } catch (failure) {
    // Other errors, such as a file system without links, don't mean that another instance is running.
    if (!hasCode(failure, "EEXIST")) {
      throw failure;
    }
    return false;
  } finally {
    rmSync(own);
  }
}

/**
 * Removes the lock of a process that has ended. If the lock has been replaced by that of a running process, it is put
 * back.
 */
function clearStale(lock: string): void {
  const aside = `${lock}.${uniqueName()}`;
  try {
    renameSync(lock, aside);
  } catch {
    return;
  }
  if (isRunning(read(aside) ?? "")) {
    linkSync(aside, lock);
  }
  rmSync(aside);
}

/** The first process for a user-data folder gets the lock. Later ones send it their arguments and get false. */
export function requestLock(data: unknown, onLaunch: (launch: Launch) => void): boolean {
  const { lock, launches } = files();
  mkdirSync(launches, { recursive: true, mode: 0o700 });
  const holder = read(lock);
  if (holder !== null && !isRunning(holder)) {
    clearStale(lock);
  }
  if (!take(lock)) {
    const launch: Launch = { argv: process.argv, cwd: process.cwd(), data };
    writeWhole(join(launches, `${uniqueName()}.json`), launch);
    return false;
  }
  const receive = (tell: boolean) => {
    for (const name of readdirSync(launches).sort()) {
      if (name.endsWith(".json")) {
        const launch: Launch = JSON.parse(readFileSync(join(launches, name), "utf8"));
        rmSync(join(launches, name));
        if (tell) {
          onLaunch(launch);
        }
      }
    }
  };
  // Discards messages for previous instances.
  receive(false);
  watcher = watch(launches, () => receive(true)).unref();
  return true;
}

export function releaseLock(): void {
  watcher?.close();
  const { lock } = files();
  if (read(lock) === identify(`${process.pid}`)) {
    rmSync(lock);
  }
}
