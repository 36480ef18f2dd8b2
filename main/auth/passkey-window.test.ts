import { WEBAUTHN_CANCELLED_MESSAGE } from "@shared/account/webauthn-messages";
import { WEBAUTHN_BRIDGE_RESULT_CHANNEL } from "@shared/ipc/passkey-result";
import { BrowserWindow, ipcMain, session } from "electron";
import { expect, it, vi } from "vitest";
import { createPendingSlot } from "../base/pending-slot";
import type { WebAuthnBridgeResult } from "./passkey-links";
import { runInPasskeyWindow } from "./passkey-window";

vi.mock("../base/main-window", () => ({ getMainWindow: () => null }));
vi.mock("electron", async () => {
  const { EventEmitter } = await import("node:events");
  const opened: object[] = [];
  class BrowserWindow extends EventEmitter {
    static getAllWindows = () => opened;
    webContents = Object.assign(new EventEmitter(), {
      setWindowOpenHandler() {},
      executeJavaScript: vi.fn(async () => {}),
    });
    destroy = vi.fn();
    isDestroyed = () => false;
    loadURL = async () => {};
    constructor() {
      super();
      opened.push(this);
    }
  }
  const partition = { setPermissionRequestHandler: vi.fn(), setPermissionCheckHandler: vi.fn() };
  return { BrowserWindow, ipcMain: new EventEmitter(), session: { fromPartition: () => partition } };
});

const ceremony = createPendingSlot<WebAuthnBridgeResult>({ cancelled: "Another one has begun", timedOut: "" });

function open() {
  const result = runInPasskeyWindow(ceremony, "http://localhost/page", undefined).catch(
    ({ message }: Error) => message,
  );
  const window = BrowserWindow.getAllWindows().at(-1);
  if (!window) {
    throw new Error("No window");
  }
  return { result, window };
}

it("accepts messages for the passkey window only from its own page", async () => {
  const { result, window } = open();
  const say = (sender: object, id: string) =>
    ipcMain.emit(WEBAUTHN_BRIDGE_RESULT_CHANNEL, { sender }, { ok: true, credential: { id } });
  say({}, "forged");
  say(window.webContents, "real");
  expect(await result).toMatchObject({ ok: true, credential: { id: "real" } });
  expect(ipcMain.listenerCount(WEBAUTHN_BRIDGE_RESULT_CHANNEL)).toBe(0);
});

it("cancels the request to the authenticator before the passkey window closes", async () => {
  const { result, window } = open();
  const preventDefault = vi.fn();
  window.emit("close", { preventDefault });
  expect(await result).toBe(WEBAUTHN_CANCELLED_MESSAGE);
  expect(preventDefault).toHaveBeenCalled();
  await expect.poll(() => window.destroy).toHaveBeenCalled();
  expect(window.webContents.executeJavaScript).toHaveBeenCalledBefore(vi.mocked(window.destroy));
});

it("ends a passkey request when a newer one starts, without ending the newer one", async () => {
  const older = open();
  const newer = open();
  expect(await older.result).toBe("Another one has begun");
  await expect.poll(() => older.window.destroy).toHaveBeenCalled();
  older.window.emit("closed");
  const url = `tarnivex://auth/webauthn?result=${encodeURIComponent('{"ok":false,"error":"No"}')}`;
  newer.window.webContents.emit("will-navigate", { url, preventDefault() {} });
  expect(await newer.result).toMatchObject({ ok: false, error: "No" });
});

it("grants its page nothing, keeps it to its origin, and ends at a callback that failed to load", async () => {
  const { result, window } = open();
  const answer = vi.fn();
  const [askPermission] = vi.mocked(session.fromPartition("passkey").setPermissionRequestHandler).mock.lastCall ?? [];
  askPermission?.(window.webContents, "media", answer, { isMainFrame: true, requestingUrl: "http://localhost/page" });
  expect(answer).toHaveBeenCalledExactlyOnceWith(false);

  const isStopped = (event: string, url: string) => {
    const preventDefault = vi.fn();
    window.webContents.emit(event, { url, preventDefault });
    return preventDefault.mock.calls.length > 0;
  };
  for (const event of ["will-navigate", "will-redirect"]) {
    const addresses = ["http://localhost/next", "http://localhost:81/page", "file:///etc/passwd"];
    expect(addresses.map((url) => isStopped(event, url))).toEqual([false, true, true]);
  }

  window.webContents.emit("did-fail-load", {}, -302, "", "tarnivex://auth/webauthn", true);
  expect(await result).toMatchObject({ ok: false, error: "Missing passkey result." });
});
