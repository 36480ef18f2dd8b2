import { EventEmitter } from "node:events";
import { createTarnivexIpcErrorEnvelope } from "@shared/ipc/envelope";
import { beforeEach, expect, it, vi } from "vitest";
import type { debugApi } from "./debug-api";

const answers = new Map<string, unknown>();
const ipcRenderer = Object.assign(new EventEmitter(), {
  invoke: vi.fn(async (channel: string) => answers.get(channel)),
  send: vi.fn(),
});
const webFrame = { setZoomFactor: vi.fn() };
const webUtils = { getPathForFile: () => "/home/maja/picked.txt" };
const exposed = new Map<string, object>();
const contextBridge = { exposeInMainWorld: (name: string, api: object) => exposed.set(name, api) };
vi.mock("electron/renderer", () => ({ ipcRenderer, webFrame, contextBridge, webUtils }));

const call = (object: string, method: string, ...args: unknown[]) =>
  Reflect.get(exposed.get(object) ?? {}, method)(...args);
const asked = () => ipcRenderer.invoke.mock.calls.map(([channel]) => channel);
const isDebugApi = (api: unknown): api is typeof debugApi => typeof api === "object" && api !== null;

async function load({ debug = "" } = {}) {
  vi.stubEnv("TARNIVEX_DEBUG", debug);
  await import("./preload");
}

beforeEach(() => {
  vi.resetModules();
  vi.clearAllMocks();
  vi.useRealTimers();
  vi.stubGlobal("navigator", { onLine: true });
  ipcRenderer.removeAllListeners();
  answers.clear();
  exposed.clear();
});

it("offers the page the bridge's objects, and the debug object only in a development run", async () => {
  await load();
  const names = [...exposed.keys()];
  expect(names.slice(0, 5)).toEqual(["app", "diagnostics", "auth", "tasks", "teams"]);
  expect(names.slice(-4)).toEqual(["reports", "sync", "screenCapture", "updater"]);
  exposed.clear();
  vi.resetModules();
  await load({ debug: "1" });
  expect([...exposed.keys()]).toEqual([...names, "debug"]);
});

it("refuses requests to the service while the device is offline, but not those that the client answers itself", async () => {
  await load();
  vi.stubGlobal("navigator", { onLine: false });
  await expect(call("tasks", "list", {})).rejects.toMatchObject({ code: "NETWORK_ERROR" });
  await call("app", "minimizeWindow");
  await call("auth", "getSession");
  await call("app", "writeClipboardText", "Copied");
  expect(asked()).toEqual(["window:minimize", "auth:getSession", "app:writeClipboardText"]);
});

it("refuses requests until the longest wait that the service asked for is over", async () => {
  vi.useFakeTimers();
  await load();
  ipcRenderer.emit("app:rateLimited", {}, { backoffUntilMs: Date.now() + 10_000 });
  ipcRenderer.emit("app:rateLimited", {}, { backoffUntilMs: Date.now() + 1000 });
  await expect(call("tasks", "create", {})).rejects.toMatchObject({
    code: "RATE_LIMITED",
    details: { retryAfterSeconds: 10 },
  });
  await call("auth", "login", {});
  await call("app", "readClipboardText");
  expect(asked()).toEqual(["auth:login", "app:readClipboardText"]);
  vi.advanceTimersByTime(10_000);
  await call("tasks", "create", {});
  expect(asked()).toHaveLength(3);
});

it("reads an upload's path from the chosen file, never from what the page says", async () => {
  await load();
  const forged = call("tasks", "uploadAttachment", "1", null, "a.txt", "text/plain", "/etc/passwd");
  await expect(forged).rejects.toMatchObject({ code: "VALIDATION_ERROR" });
  await call("tasks", "uploadAttachment", "1", new File([""], "picked.txt"));
  expect(ipcRenderer.invoke.mock.calls).toEqual([
    ["tasks:uploadAttachment", "1", null, "picked.txt", "", "/home/maja/picked.txt"],
  ]);
});

it("throws a failed request as a plain record with a code and a message", async () => {
  await load();
  answers.set("tasks:get", createTarnivexIpcErrorEnvelope({ code: "TASK_NOT_FOUND", message: " " }));
  const failure = await call("tasks", "get", "1").catch((thrown: unknown) => thrown);
  expect(failure).toEqual({ code: "TASK_NOT_FOUND", message: expect.stringMatching(/\w/) });
  const text = "Error invoking remote method 'app:setLaunchAtLogin': openAtLogin must be a boolean";
  ipcRenderer.invoke.mockRejectedValueOnce(new Error(text));
  await expect(call("app", "setLaunchAtLogin", "yes")).rejects.toEqual({
    code: "INTERNAL_ERROR",
    message: "openAtLogin must be a boolean",
  });
});

it.each([
  ["notifications", "onNavigate", "notifications:navigate"],
  ["auth", "onImpersonationError", "auth:impersonation-error"],
  ["slack", "onAccountLinkToken", "slack:account-link"],
  ["oauthProvider", "onConsentRequest", "oauthProvider:consent"],
])(
  "%s.%s tells the main process about its first listener and about the end of the last",
  async (object, method, channel) => {
    await load();
    const ends = [call(object, method, vi.fn()), call(object, method, vi.fn())];
    ends[0]();
    ends[0]();
    const said = () => ipcRenderer.send.mock.calls.map(([message]) => message);
    expect(said()).toEqual([`${channel}-ready`, `${channel}-ready`]);
    ends[1]();
    expect(said().at(-1)).toBe(`${channel}-unready`);
  },
);

it("limits how far the page can be zoomed", async () => {
  await load();
  for (const factor of [0.49, 2.01, Number.NaN, "1", 0.5, 2]) {
    call("app", "setTextZoom", factor);
  }
  expect(webFrame.setZoomFactor.mock.calls).toEqual([[0.5], [2]]);
});

it("logs the requests for developers, and lets them change answers or make requests fail", async () => {
  await load({ debug: "1" });
  const debug = exposed.get("debug");
  if (!isDebugApi(debug)) {
    throw new Error("No debug object");
  }
  answers.set("tasks:list", { tasks: ["real"], total: 1 });
  const list = () => call("tasks", "list", {});

  debug.setOverride("tasks:list", { kind: "prepend", field: "tasks", items: ["first"] });
  expect(await list()).toEqual({ tasks: ["first", "real"], total: 1 });
  debug.setOverride("tasks:list", { kind: "addCount", field: "total", amount: 2 });
  expect(await list()).toEqual({ tasks: ["real"], total: 3 });
  debug.setOverride("tasks:list", { kind: "error", code: "FORBIDDEN", message: "No" });
  await expect(list()).rejects.toEqual({ code: "FORBIDDEN", message: "No" });
  expect(asked()).toHaveLength(2);

  debug.setInjected({ failRate: 1 });
  await expect(call("notes", "list", {})).rejects.toMatchObject({ code: "DEBUG_INJECTED_FAILURE" });
  await call("sync", "getStatus");
  expect(debug.getIpcLog(3).map(({ channel, errorCode }) => [channel, errorCode])).toEqual([
    ["notes:list", "DEBUG_INJECTED_FAILURE"],
    ["sync:getStatus", undefined],
  ]);
  expect(debug.clearAllOverrides()).toEqual([]);
  for (let count = 0; count < 500; count += 1) {
    await list();
  }
  expect([debug.getIpcLog().length, debug.getIpcLog()[0]?.id]).toEqual([500, 6]);
});
