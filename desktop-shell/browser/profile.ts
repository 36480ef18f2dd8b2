import { existsSync, mkdirSync, readFileSync, readlinkSync, rmSync } from "node:fs";
import { dirname, join } from "node:path";
import { setTimeout as sleep } from "node:timers/promises";
import { writeWhole } from "../write-whole";

const WAIT_MS = 5_000;
const LOOK_AGAIN_MS = 20;

/** Turns off features of a browser that a desktop app doesn't have. */
const PREFERENCES = {
  credentials_enable_service: false,
  profile: { password_manager_leak_detection: false },
  autofill: { profile_enabled: false, credit_card_enabled: false },
  translate: { enabled: false },
};

/** Whether the browser that locked the profile is still running. */
function isInUse(profile: string): boolean {
  try {
    const [, pid] = /-(\d+)$/.exec(readlinkSync(join(profile, "SingletonLock"))) ?? [];
    return readFileSync(`/proc/${pid}/cmdline`, "utf8").includes(profile);
  } catch {
    return false;
  }
}

/**
 * Waits until the previous browser has ended, because a new one would open its window in that one. Also removes the
 * lock of a browser that crashed, or that ran on another computer.
 */
export async function prepareProfile(profile: string): Promise<void> {
  const preferences = join(profile, "Default", "Preferences");
  if (!existsSync(preferences)) {
    mkdirSync(dirname(preferences), { recursive: true, mode: 0o700 });
    writeWhole(preferences, PREFERENCES);
  }
  const giveUp = Date.now() + WAIT_MS;
  while (isInUse(profile)) {
    if (Date.now() > giveUp) {
      throw new Error(`Another browser still uses ${profile}`);
    }
    await sleep(LOOK_AGAIN_MS);
  }
  rmSync(join(profile, "SingletonLock"), { force: true });
}
