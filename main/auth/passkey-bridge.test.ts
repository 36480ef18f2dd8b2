import { WEBAUTHN_CANCELLED_MESSAGE, WEBAUTHN_FAILED_MESSAGE } from "@shared/account/webauthn-messages";
import { shell } from "electron";
import { expect, it, vi } from "vitest";
import { deliverWebAuthnCallbackUrl, runWebAuthnBridge } from "./passkey-bridge";

vi.mock("../base/main-window", () => ({ getMainWindow: () => null, focusMainWindow: () => {} }));

it.each([
  ["NotAllowedError: no", WEBAUTHN_CANCELLED_MESSAGE],
  [" Call +1 555 0100 ", WEBAUTHN_FAILED_MESSAGE],
])("shows no text of its link on the passkey page: %j", async (error, message) => {
  vi.stubEnv("TARNIVEX_API_BASE_URL", "https://api.test");
  vi.spyOn(process, "platform", "get").mockReturnValue("linux");
  vi.spyOn(shell, "openExternal").mockResolvedValue();
  const outcome = runWebAuthnBridge({
    bridgeUrl: "https://api.test/desktop/webauthn-bridge",
    mode: "authenticate",
    token: "t",
  });
  const result = encodeURIComponent(JSON.stringify({ ok: false, error }));
  expect(deliverWebAuthnCallbackUrl(`tarnivex://auth/webauthn?result=${result}`)).toBe(true);
  await expect(outcome).rejects.toThrow(message);
});
