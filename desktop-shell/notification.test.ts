import { type ChildProcess, execFileSync, spawn } from "node:child_process";
import { once } from "node:events";
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, beforeAll, expect, it, vi } from "vitest";
import { whyMissing } from "../scripts/linux-desktop.mjs";
import { Notification } from "./notification";

const missing = whyMissing("notification server");
const folder = mkdtempSync(join(tmpdir(), "notifications-"));
/** Starts a separate message bus and screen with a notification server. They run until their input is closed. */
const SESSION = `
  Xvfb -displayfd 3 3>${folder}/display & screen=$!
  until [ -s ${folder}/display ]; do sleep 0.05; done
  DISPLAY=:$(cat ${folder}/display) dunst & server=$!
  until dunstctl count; do sleep 0.05; done
  echo "$DBUS_SESSION_BUS_ADDRESS" >&4; cat; kill $server $screen`;
let session: ChildProcess | null = null;

beforeAll(async () => {
  if (!missing) {
    const env = { ...process.env, HOME: folder };
    const stdio = ["pipe", "ignore", "ignore", "ignore", "pipe"] as const;
    session = spawn("dbus-run-session", ["--", "sh", "-c", SESSION], { env, stdio: [...stdio] });
    const address = session.stdio[4] ? await once(session.stdio[4], "data") : [];
    vi.stubEnv("DBUS_SESSION_BUS_ADDRESS", String(address).trim());
  }
});
afterAll(async () => {
  if (session) {
    session.stdin?.end();
    await once(session, "exit");
  }
  rmSync(folder, { recursive: true });
});

const dunst = (...args: string[]) => execFileSync("dunstctl", args).toString();

it.skipIf(missing)(
  `shows a notification on a real desktop and hears of the click${missing ? ` (skipped: ${missing})` : ""}`,
  async () => {
    const notification = new Notification({ title: "Due <today>", body: "Order brakes &amp; &lt;pads> \\n" });
    const clicked = once(notification, "click");
    const closed = once(notification, "close");
    notification.show();
    await expect.poll(() => dunst("count", "displayed").trim()).toBe("1");
    dunst("action");
    await clicked;
    dunst("close");
    await closed;
    const [[shown]] = JSON.parse(dunst("history")).data;
    expect([shown.summary.data, shown.body.data]).toEqual(["Due <today>", "Order brakes &amp; &lt;pads> \\n"]);
  },
);
