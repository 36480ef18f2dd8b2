import { type ChildProcess, spawn } from "node:child_process";
import { once } from "node:events";
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, beforeAll, expect, it } from "vitest";
import { whyMissing } from "../../scripts/linux-desktop.mjs";
import { deleteCredential, readCredential, writeCredential } from "./credential-store";

const missing = whyMissing("keyring");
const folder = mkdtempSync(join(tmpdir(), "keyring-"));
/** Starts an unlocked keyring on a separate D-Bus. It runs until its input is closed. */
const SESSION =
  'printf test | gnome-keyring-daemon --unlock --components=secrets >&2; echo "$DBUS_SESSION_BUS_ADDRESS"; cat';
let session: ChildProcess | null = null;

beforeAll(async () => {
  if (missing) {
    return;
  }
  const env = { ...process.env, XDG_DATA_HOME: folder, XDG_RUNTIME_DIR: folder };
  session = spawn("dbus-run-session", ["--", "sh", "-c", SESSION], { env, stdio: ["pipe", "pipe", "ignore"] });
  const [address] = session.stdout ? await once(session.stdout, "data") : [];
  process.env.DBUS_SESSION_BUS_ADDRESS = String(address).trim();
});

afterAll(async () => {
  if (session) {
    session.stdin?.end();
    await once(session, "exit");
  }
  rmSync(folder, { recursive: true });
});

it.skipIf(missing)(
  `keeps values of any length in a real keyring${missing ? ` (skipped: ${missing})` : ""}`,
  async () => {
    const read = (account: string) => readCredential("tarnivex-test", account);
    for (const value of ["x".repeat(2400), "x".repeat(2401), `${"x".repeat(1535)}é${"x".repeat(1535)}`, "short"]) {
      await writeCredential("tarnivex-test", "a", value);
      expect(await read("a")).toBe(value);
    }
    expect([await read("a#0"), await read("a#1")]).toEqual([null, null]);
    await deleteCredential("tarnivex-test", "a");
    expect(await read("a")).toBeNull();
  },
);
