import type { StaffImpersonationExchange } from "@shared/account/impersonation";
import { beforeEach, expect, it, vi } from "vitest";
import { createUser, FakeService, keyring, keyringModule, startSession } from "./testing";

vi.mock("@napi-rs/keyring", () => keyringModule);

const [staff, target] = [createUser(1), createUser(2)];
const apiBaseUrl = "http://service.test";
const sessionId = "10000000-0000-4000-8000-000000000000";
let service: FakeService;

beforeEach(() => {
  vi.useRealTimers();
  vi.stubEnv("TARNIVEX_API_BASE_URL", apiBaseUrl);
  keyring.entries.clear();
  service = new FakeService();
});

function exchange(changes: Partial<StaffImpersonationExchange> = {}, claims: object = {}): StaffImpersonationExchange {
  const payload = { imp: true, act: staff.id, sub: target.id, sid: sessionId, ...claims };
  const accessToken = `.${Buffer.from(JSON.stringify(payload)).toString("base64url")}.${service.accessTokens.size}`;
  service.accessTokens.set(accessToken, target);
  const expiresAt = new Date(Date.now() + 60_000).toISOString();
  const identity = { targetUserId: target.id, targetUsername: target.username, actorUserId: staff.id, sessionId };
  return { ...identity, accessToken, apiBaseUrl, expiresAt, ...changes };
}

async function start() {
  const client = await startSession(service);
  const { startImpersonation, endImpersonation } = await import("./impersonation");
  return {
    ...client,
    show: (given: StaffImpersonationExchange) => startImpersonation(client.session, given),
    leave: () => endImpersonation(client.session),
  };
}

it.each([
  ["another service's link", () => exchange({ apiBaseUrl: "http://other.test" }), "another Tarnivex service"],
  ["a token for somebody else", () => exchange({}, { sub: staff.id }), "did not give access"],
  ["a token of another session", () => exchange({}, { sid: staff.id }), "did not give access"],
  ["an ordinary token", () => exchange({}, { imp: false }), "did not give access"],
  ["an expired token", () => exchange({}, { exp: Date.now() / 1000 - 1 }), "has expired"],
  [
    "a token that the service refuses",
    () => exchange({ accessToken: exchange().accessToken.slice(0, -1) }),
    "TOKEN_EXPIRED",
  ],
])("doesn't show another user's account to staff for %s", async (_case, make, message) => {
  const { login, show, signedIn, changes } = await start();
  await login(staff);
  await expect(show(make())).rejects.toThrow(message);
  expect(signedIn()).toEqual([staff.email, staff.email]);
  expect(changes).toHaveLength(1);
});

it("shows another user's account only to signed-in staff, not to others who were sent the link", async () => {
  const { login, show, signedIn } = await start();
  await expect(show(exchange())).rejects.toThrow("Sign in to your staff account first");
  const other = createUser(3);
  await login(other);
  await expect(show(exchange())).rejects.toThrow("Sign in to your staff account first");
  expect(signedIn()).toEqual([other.email, other.email]);
});

it("shows another user's account until its newest token expires", async () => {
  const { login, show, signedIn, changes, session } = await start();
  await login(staff);
  vi.useFakeTimers();
  const until = (seconds: number) => ({ expiresAt: new Date(Date.now() + seconds * 1000).toISOString() });
  await show(exchange(until(10)));
  const renewed = exchange(until(20));
  await show(renewed);
  await vi.advanceTimersByTimeAsync(19_999);
  expect(session.getAccessToken()).toBe(renewed.accessToken);
  await vi.advanceTimersByTimeAsync(1);
  expect(signedIn()).toEqual([staff.email, staff.email]);
  const shown = ["impersonation", target.email];
  expect(changes).toEqual([["sync", staff.email], shown, shown, ["impersonation-ended", staff.email]]);
  expect(service.count("POST /staff/impersonation/release")).toBe(1);
});

it("returns staff to their own account at once, even if the service doesn't answer", async () => {
  const { login, show, leave, signedIn } = await start();
  await login(staff);
  await show(exchange());
  service.refusals.set("POST /staff/impersonation/release", "unreachable");
  expect((await leave()).impersonation).toBeUndefined();
  expect(signedIn()).toEqual([staff.email, staff.email]);
  await leave();
  expect(service.count("POST /staff/impersonation/release")).toBe(1);
});
