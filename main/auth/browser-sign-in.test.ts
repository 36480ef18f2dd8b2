import { EventEmitter } from "node:events";
import { type BrowserWindow, shell } from "electron";
import { afterAll, beforeAll, beforeEach, expect, it, vi } from "vitest";
import { connectControls } from "../../local-service/controls";
import { type RunningService, startService } from "../../local-service/server";
import { createPendingSlot } from "../base/pending-slot";
import { OAUTH_EXTERNAL_FOCUS_ABANDON_MS, openOAuthExternalBrowser } from "./browser-handoff";
import {
  cancelActiveOAuthFlow,
  deliverOAuthCallbackUrl,
  loginWithOAuth,
  parseOAuthCallbackUrl,
} from "./browser-sign-in";
import { AuthSessionManager } from "./session";
import { keyringModule } from "./testing";

vi.mock("@napi-rs/keyring", () => keyringModule);
const window: BrowserWindow = Object.create(new EventEmitter());
vi.mock("../base/main-window", () => ({ getMainWindow: () => window, focusMainWindow: () => {} }));

const openExternal = vi.spyOn(shell, "openExternal").mockResolvedValue();
let service: RunningService;
let session: AuthSessionManager;

beforeAll(async () => {
  service = await startService({ seed: "empty" });
  vi.stubEnv("TARNIVEX_API_BASE_URL", service.apiBaseUrl);
  session = new AuthSessionManager({ baseUrl: service.apiBaseUrl });
});
afterAll(() => service.stop());
beforeEach(() => void openExternal.mockClear());

/** Starts a sign-in up to the provider's page. Returns its later outcome and the link that completes it. */
async function leaveFor(provider: "google" | "microsoft") {
  const before = openExternal.mock.calls.length;
  const outcome = loginWithOAuth(session, provider).then(
    ({ status }) => status,
    (failure: Error) => failure.message,
  );
  await expect.poll(() => openExternal.mock.calls.length).toBeGreaterThan(before);
  const address = openExternal.mock.calls[before]?.[0] ?? "";
  const { link } = await connectControls(service.apiBaseUrl).consent({ address });
  return { outcome, link };
}

it.each([
  ["tarnivex://auth/callback?code=c&state=s", true],
  ["tarnivex://auth/callback/?code=c&state=s", true],
  ["tarnivex://auth?code=c&state=s", true],
  ["tarnivex://auth/callback?error=server_error", true],
  ["http://127.0.0.1:49152/auth/callback?code=c&state=s", true],
  ["http://localhost:49152/auth/callback?code=c&state=s", false],
  ["https://127.0.0.1/auth/callback?code=c&state=s", false],
  ["tarnivex://auth/callback?code=c", false],
  ["tarnivex://auth/webauthn?code=c&state=s", false],
  ["no link", false],
])("tells whether the link %s answers a sign-in in the browser: %s", (link, expected) =>
  expect(parseOAuthCallbackUrl(link) !== null).toBe(expected),
);

it("ignores the answer of a sign-in in the browser after a newer one was started", async () => {
  const older = await leaveFor("google");
  const newer = await leaveFor("microsoft");
  expect(await older.outcome).toBe("OAuth sign-in was cancelled.");
  expect(deliverOAuthCallbackUrl(older.link)).toBe(false);
  expect(deliverOAuthCallbackUrl(newer.link)).toBe(true);
  expect(await newer.outcome).toBe("authenticated");
});

it.each([
  [
    "the user refuses there",
    (state: string) => deliverOAuthCallbackUrl(`tarnivex://auth?error=access_denied&state=${state}`),
    "OAuth sign-in was cancelled.",
  ],
  ["the user cancels here", cancelActiveOAuthFlow, "OAuth sign-in was cancelled."],
  [
    "the provider fails",
    (state: string) => deliverOAuthCallbackUrl(`tarnivex://auth?error=e&error_description=Down&state=${state}`),
    "Down",
  ],
])("ends a sign-in in the browser when %s, but not for a web page's link", async (_case, end, message) => {
  const { outcome, link } = await leaveFor("google");
  for (const state of ["", "&state=", "&state=guessed"]) {
    expect(deliverOAuthCallbackUrl(`tarnivex://auth/callback?error=e&error_description=Call+us${state}`)).toBe(false);
  }
  end(new URL(link).searchParams.get("state") ?? "");
  expect(await outcome).toBe(message);
});

it("opens only pages of the sign-in providers in the browser", async () => {
  const slot = createPendingSlot({ cancelled: "", timedOut: "" });
  const address = "https://accounts.google.com.example.org/o/oauth2/v2/auth";
  await expect(openOAuthExternalBrowser(slot, { address, timeoutMs: 1 })).rejects.toThrow("not from a trusted");
  expect(openExternal).not.toHaveBeenCalled();
});

it("gives up a sign-in in the browser when the user stays in the client, but not when they only look", async () => {
  vi.useFakeTimers();
  const slot = createPendingSlot({ cancelled: "", timedOut: "" });
  const flow = openOAuthExternalBrowser(slot, {
    address: "https://accounts.google.com/o/oauth2/v2/auth",
    timeoutMs: 60_000,
    abandonedMessage: "Given up",
  });
  const outcome = expect(flow).rejects.toThrow("Given up");
  const almost = () => vi.advanceTimersByTime(OAUTH_EXTERNAL_FOCUS_ABANDON_MS - 1);
  // The window keeps the focus until the browser has opened, so a focus before that must not count as a return.
  for (const event of ["focus", "blur", "focus", "blur", "focus"] as const) {
    window.emit(event);
    almost();
    expect(slot.expectedState()).not.toBeNull();
  }
  vi.advanceTimersByTime(1);
  await outcome;
  expect(window.listenerCount("focus")).toBe(0);
  vi.useRealTimers();
});
