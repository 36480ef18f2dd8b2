import { beforeEach, expect, it, vi } from "vitest";
import { AuthSessionManager } from "./session";
import { login } from "./sign-in";
import { createUser, FakeService, keyring, keyringModule } from "./testing";

vi.mock("@napi-rs/keyring", () => keyringModule);

const anna = createUser(1);
const credentials = { email: " Anna@Example.com ", password: "secret" };
const challenge = { challengeId: anna.id, expiresIn: 300, methods: ["totp" as const] };
const trusted = () => [...keyring.entries.keys()].filter((name) => name.startsWith("mfa-trusted-device:"));

let service: FakeService;
let session: AuthSessionManager;

beforeEach(() => {
  keyring.entries.clear();
  service = new FakeService();
  session = new AuthSessionManager({ baseUrl: "http://service.test" });
});

it("remembers the device that the service trusts, and shows its token at the next sign-in", async () => {
  const send = vi.spyOn(session.client, "login");
  const tokens = service.issue(anna);
  const trustedDeviceToken = "t".repeat(32);
  send.mockResolvedValue({ status: "authenticated", ...tokens, trustedDeviceToken });
  expect(await login(session, credentials)).toMatchObject({ status: "authenticated", user: anna });
  expect(trusted()).toEqual(["mfa-trusted-device:anna@example.com", "mfa-trusted-device:last"]);

  send.mockResolvedValue({ status: "mfa_required", ...challenge });
  expect(await login(session, credentials)).toEqual({ status: "mfa_required", challenge });
  expect(send).toHaveBeenLastCalledWith({ ...credentials, trustedDeviceToken });
  // The service asked for the second factor although the device was trusted, so it no longer knows the device.
  expect(trusted()).toEqual([]);
  expect(session.getSession().user).toEqual(anna);
});
