import type { AuthRequests } from "@shared/ipc/auth-requests";
import { isTarnivexIpcErrorEnvelope, TARNIVEX_IPC_ERROR_KEY } from "@shared/ipc/envelope";
import { generateSync } from "otplib";
import { afterAll, beforeAll, beforeEach, expect, it, vi } from "vitest";
import { connectControls } from "../../local-service/controls";
import { type RunningService, startService } from "../../local-service/server";
import { catchHandlers } from "../services/testing";
import { registerAuthHandlers } from "./requests";
import { AuthSessionManager } from "./session";
import { keyringModule, setUpDevice } from "./testing";

vi.mock("@napi-rs/keyring", () => keyringModule);

const invoke = catchHandlers();

/** Sends a request and returns its answer, or the code of its error. */
async function ask(name: keyof AuthRequests, ...args: unknown[]): Promise<unknown> {
  const answer = await invoke(`auth:${name}`, ...args);
  return isTarnivexIpcErrorEnvelope(answer) ? answer[TARNIVEX_IPC_ERROR_KEY].code : answer;
}

let running: RunningService;

beforeAll(async () => {
  running = await startService({ seed: "empty" });
  registerAuthHandlers(new AuthSessionManager({ baseUrl: running.apiBaseUrl }));
});
beforeEach(() => setUpDevice());
afterAll(() => running.stop());

const email = "ines@harbourcycles.com";
const ines = { email, password: "long enough", username: "ines" };
const signedIn = { status: "authenticated", user: { email } };
const mailedToken = async () => (await connectControls(running.apiBaseUrl).lastMail({ email }))?.token;

it("registers, changes and deletes an account", async () => {
  expect(await ask("register", { ...ines, displayName: " Inès " })).toMatchObject(signedIn);
  expect(await ask("requestEmailChange")).toBe("EMAIL_NOT_VERIFIED");
  expect(await ask("verifyEmail", { token: "made up" })).toBe("TOKEN_INVALID");
  await ask("verifyEmail", { token: await mailedToken() });
  expect(await ask("resendVerificationEmail")).toBe("EMAIL_ALREADY_VERIFIED");
  expect(await ask("requestEmailChange")).toEqual({ message: expect.any(String) });

  expect(await ask("updateProfile", { username: "maja" })).toBe("USERNAME_ALREADY_EXISTS");
  expect(await ask("updateProfile", { bio: "Wheels" })).toMatchObject({ user: { bio: "Wheels", displayName: "Inès" } });
  expect(await ask("searchUsers", { q: "INÈ" })).toMatchObject({ users: [{ email }] });

  expect(await ask("requestPasswordChange", { currentPassword: "guess" })).toBe("INVALID_CURRENT_PASSWORD");
  await ask("requestPasswordChange", { currentPassword: ines.password });
  await ask("resetPassword", { token: await mailedToken(), password: "another one" });
  expect(await ask("me")).toBe("TOKEN_INVALID");
  expect(await ask("getSession")).toMatchObject({ user: null });
  expect(await ask("login", ines)).toBe("INVALID_CREDENTIALS");
  expect(await ask("login", { email, password: "another one" })).toMatchObject(signedIn);

  expect(await ask("deleteAccount", { confirmation: "delete" })).toBe("VALIDATION_ERROR");
  const wrong = { confirmation: "DELETE", currentPassword: ines.password };
  expect(await ask("deleteAccount", wrong)).toBe("ACCOUNT_DELETE_PASSWORD_INVALID");
  expect(await ask("deleteAccount", { ...wrong, currentPassword: "another one" })).toMatchObject({ user: null });
  expect(await ask("listAccounts")).toEqual([]);
  expect(await ask("login", { email, password: "another one" })).toBe("INVALID_CREDENTIALS");
});

it("accepts each recovery code once, and none after two-step verification was turned off", async () => {
  await ask("register", ines);
  const { secret } = Object(await ask("setupTotp"));
  const code = generateSync({ secret });
  const { recoveryCodes } = Object(await ask("verifyTotpEnrollment", { code }));
  expect(await ask("getAuthMethods")).toMatchObject({ mfa: { totpEnabled: true, recoveryCodesRemaining: 10 } });
  const currentPassword = ines.password;
  expect(await ask("revealRecoveryCodes", { currentPassword, code })).toBe("MFA_CODE_REUSED");
  const nextCode = generateSync({ secret, epoch: Math.floor(Date.now() / 1000) + 30 });
  expect(await ask("revealRecoveryCodes", { currentPassword, code: nextCode })).toEqual({ recoveryCodes });

  await ask("logout");
  const answerWith = async (recoveryCode: string) => {
    const { challenge } = Object(await ask("login", ines));
    return ask("verifyMfa", { challengeId: challenge.challengeId, method: "recovery", code: recoveryCode });
  };
  expect(await answerWith(recoveryCodes[0].toLowerCase())).toMatchObject(signedIn);
  expect(await answerWith(recoveryCodes[0])).toBe("MFA_CODE_INVALID");
  expect(await ask("disableTotp", { currentPassword, code })).toBeUndefined();
  expect(await ask("getAuthMethods")).toMatchObject({ mfa: { enabled: false, recoveryCodesRemaining: 0 } });
});

it("locks an account for a while after five wrong passwords", async () => {
  const guess = { email, password: "guess" };
  for (let attempt = 0; attempt < 5; attempt += 1) {
    expect(await ask("login", guess)).toBe("INVALID_CREDENTIALS");
  }
  expect(await ask("login", ines)).toBe("ACCOUNT_TEMPORARILY_LOCKED");
});
