import { existsSync, mkdirSync, readFileSync, readlinkSync, rmSync } from "node:fs";
import { dirname, join } from "node:path";
import { setTimeout as sleep } from "node:timers/promises";
import { writeWhole } from "../write-whole";

const WAIT_MS = 5_000;
const LOOK_AGAIN_MS = 20;

/** What a browser offers around a page, and an application's window does not. */
const PREFERENCES = {
  credentials_enable_service: false,
  autofill: { profile_enabled: false, credit_card_enabled: false },
  translate: { enabled: false },
};

/** Whether the browser that signed for the profile still runs. */
function isInUse(profile: string): boolean {
  try {
    const [, pid] = /-(\d+)$/.exec(readlinkSync(join(profile, "SingletonLock"))) ?? [];
    return readFileSync(`/proc/${pid}/cmdline`, "utf8").includes(profile);
  } catch {
    return false;
  }
}

/**
 * After a killed shell its browser takes a moment to end, and a new one would hand its window to it. What one leaves
 * behind that could not end in order, such as another machine's, would keep the next from starting.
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
