import { EventEmitter } from "node:events";
import { ipcMain } from "electron";
import { beforeEach, expect, it, vi } from "vitest";
import type { AuthSessionManager } from "../../auth/session";
import { attachDeliveries } from "./deliveries";
import { deliverStaffImpersonationUrl, wireStaffImpersonationFlow } from "./impersonation-link";

const page = Object.assign(new EventEmitter(), { send: vi.fn() });
const window: Parameters<typeof attachDeliveries>[0] = Object.create({
  webContents: page,
  isDestroyed: () => false,
});
vi.mock("../../base/main-window", () => ({ getMainWindow: () => window, focusMainWindow: () => {} }));

const fetched = vi.fn();
const id = "10000000-0000-4000-8000-000000000000";
const session: AuthSessionManager = Object.create({ getSession: () => ({ user: { id } }) });
const told = () => page.send.mock.calls.splice(0).map(([, { message }]) => message);

const listen = () => ipcMain.emit("auth:impersonation-error-ready", { sender: page });

beforeEach(() => {
  attachDeliveries(window);
  listen();
  vi.stubEnv("TARNIVEX_API_BASE_URL", "http://service.test/api/v1/");
  vi.stubGlobal("fetch", fetched);
});

function link(changes: Record<string, string> = {}): string {
  const query = {
    ...{ targetUserId: id, actorUserId: id, sessionId: id, targetUsername: "priya", exchangeCode: "c" },
    expiresAt: new Date(Date.now() + 60_000).toISOString(),
    apiBaseUrl: "http://service.test/api/v1",
    ...changes,
  };
  return `tarnivex://staff/impersonate?${new URLSearchParams(query)}`;
}

it("keeps a link to look at a user's account until staff have signed in, and says why the service refuses it", async () => {
  fetched.mockImplementation(async () => Response.json({ code: "TOKEN_INVALID", message: "" }, { status: 401 }));
  expect(deliverStaffImpersonationUrl(link())).toBe(true);
  expect(fetched).not.toHaveBeenCalled();
  wireStaffImpersonationFlow(session);
  await expect.poll(() => told()).toEqual(["This link is invalid or has expired."]);
  expect(fetched).toHaveBeenCalledOnce();

  // A link of other staff still works in their own client.
  deliverStaffImpersonationUrl(link({ actorUserId: crypto.randomUUID() }));
  await expect.poll(() => told()).toEqual([expect.stringContaining("Sign in to your staff account first")]);
  expect(fetched).toHaveBeenCalledOnce();
});

it.each([
  [link({ expiresAt: "2026-01-01T00:00:00Z" }), "has expired"],
  [link({ exchangeCode: "" }), "is invalid"],
  [link({ apiBaseUrl: "http://other.test/api/v1" }), "another Tarnivex service"],
])("refuses the link %s to a user's account without asking the service", (address, message) => {
  fetched.mockClear();
  expect(deliverStaffImpersonationUrl(address)).toBe(true);
  expect(told()).toEqual([expect.stringContaining(message)]);
  expect(fetched).not.toHaveBeenCalled();
});

it("shows why a link to a user's account failed once the window is ready, and ignores other links", () => {
  attachDeliveries(window);
  deliverStaffImpersonationUrl(link({ exchangeCode: "" }));
  expect(told()).toEqual([]);
  listen();
  listen();
  expect(told()).toHaveLength(1);
  expect(deliverStaffImpersonationUrl("tarnivex://auth/callback?code=c&state=s")).toBe(false);
});
