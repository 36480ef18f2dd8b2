import { createEmptyAccountRegistry } from "@shared/account/profile";
import { beforeEach, expect, it, vi } from "vitest";
import {
  createUser,
  FakeService,
  keyring,
  keyringModule,
  registry,
  savedToken,
  setUpDevice,
  startSession,
} from "./testing";

vi.mock("@napi-rs/keyring", () => keyringModule);

vi.spyOn(console, "warn").mockImplementation(() => {});

const [anna, ben] = [createUser(1), createUser(2)];
let service: FakeService;

beforeEach(() => {
  vi.useRealTimers();
  setUpDevice();
  service = new FakeService();
});

/** Signs in Anna and then Ben, who is the active user. */
async function startWithBoth() {
  const client = await startSession(service);
  await client.login(anna);
  await client.login(ben);
  return client;
}

const leave = {
  "signing out": ["logout", "sync"],
  "deleting the account": ["deleteAccount", "deleted"],
  "removing the account": ["remove", "account-removed"],
} as const;

it.each(Object.entries(leave))("goes on with the account used before, after %s", async (_case, [how]) => {
  const client = await startWithBoth();
  await client[how](ben);
  expect(client.signedIn()).toEqual([anna.email, anna.email]);
  expect(client.changes.at(-1)).toEqual(["account-switched", anna.email]);
  expect([registry().accounts.length, savedToken(ben)]).toEqual([1, undefined]);
});

it.each(Object.entries(leave))("is signed out after %s if no other account can go on", async (_case, [how, reason]) => {
  const client = await startWithBoth();
  service.refusals.set("POST /auth/refresh", "unreachable");
  await client[how](ben);
  expect(client.signedIn()).toEqual([undefined, undefined]);
  expect(client.changes.at(-1)).toEqual([reason, null]);
  expect(client.session.getSession().accounts.map(({ email }) => email)).toEqual([anna.email]);
  expect(service.refreshTokens.has(savedToken(anna) ?? "")).toBe(true);
});

it("signs every account out, and leaves no token that would sign the device in again", async () => {
  keyring.entries.set("refresh-token", service.issue(createUser(3)).refreshToken);
  const client = await startWithBoth();
  await client.logoutAll();
  expect(client.signedIn()).toEqual([undefined, undefined]);
  expect([...keyring.entries]).toEqual([["account-registry", JSON.stringify(createEmptyAccountRegistry())]]);
  await expect.poll(() => service.refreshTokens.size).toBe(0);
  const next = await startSession(service);
  expect(await next.session.hasStoredRefreshToken()).toBe(false);
});

it("removes another saved account without changing the present session", async () => {
  const client = await startWithBoth();
  await client.remove(anna);
  expect(client.signedIn()).toEqual([ben.email, ben.email]);
  expect(client.changes.at(-1)).toEqual(["account-removed", ben.email]);
  await expect(client.remove(anna)).rejects.toMatchObject({ code: "SAVED_ACCOUNT_NOT_FOUND" });
  expect(registry().accounts).toHaveLength(1);
});

it("keeps the present account when the one to switch to has no token any more", async () => {
  const client = await startWithBoth();
  keyring.entries.delete(`refresh-token:${anna.id}`);
  await expect(client.switchTo(anna)).rejects.toMatchObject({ code: "UNAUTHORIZED" });
  expect(client.signedIn()).toEqual([ben.email, ben.email]);
  expect(registry().activeUserId).toBe(ben.id);
});

/** Starts the client again. Returns the signed-in user and the saved accounts. */
async function restart() {
  const { session, signedIn } = await startSession(service);
  await session.refresh();
  return [signedIn()[0], session.getSession().accounts.map(({ email }) => email)];
}

it.each(["linux", "darwin"] as const)("stays signed out although the store of %s refused it", async (platform) => {
  setUpDevice(platform);
  const client = await startWithBoth();
  const token = savedToken(ben) ?? "";
  keyring.fails = true;
  expect(await client.logout()).toMatchObject({ user: null, accounts: [{ email: anna.email }] });
  keyring.fails = false;
  await expect(client.switchTo(ben)).rejects.toMatchObject({ code: "UNAUTHORIZED" });

  expect(await restart()).toEqual([anna.email, [anna.email]]);
  expect(savedToken(ben)).toBeUndefined();
  await expect.poll(() => service.refreshTokens.has(token)).toBe(false);
});

it("stays signed out after a restart, even if the credential store didn't answer while signing out", async () => {
  const client = await startWithBoth();
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  keyring.lock();
  void client.logout();
  await vi.advanceTimersByTimeAsync(1);
  vi.useRealTimers();
  keyring.unlocked = Promise.resolve();
  expect(await restart()).toEqual([anna.email, [anna.email]]);
});

it("signs out all accounts, also those that the credential store couldn't list", async () => {
  await startWithBoth();
  keyring.fails = true;
  const client = await startSession(service);
  await client.login(createUser(3));
  await client.logoutAll();
  keyring.fails = false;
  expect(await restart()).toEqual([undefined, []]);
  await expect.poll(() => service.refreshTokens.size).toBe(0);
});

it("keeps an account that signs in again after the credential store has missed its sign-out", async () => {
  const client = await startWithBoth();
  keyring.fails = true;
  await client.logout();
  keyring.fails = false;
  await client.login(ben);
  expect(await restart()).toEqual([ben.email, [ben.email, anna.email]]);
});

it("doesn't wait for a silent service, but lets quitting wait for it", async () => {
  const client = await startSession(service);
  await client.login(anna);
  const { app } = await import("electron");
  (await import("../services/running-writes")).waitForWritesOnQuit();
  const quit = vi.spyOn(app, "quit").mockImplementation(() => {});
  const release = service.hold("POST /auth/logout");
  await client.logout();
  expect([savedToken(anna), registry().accounts]).toEqual([undefined, []]);

  const preventDefault = vi.fn();
  app.emit("will-quit", { preventDefault });
  expect(preventDefault).toHaveBeenCalled();
  release();
  await expect.poll(() => quit).toHaveBeenCalled();
});
