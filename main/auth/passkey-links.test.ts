import { expect, it } from "vitest";
import { parseWebAuthnCallbackUrl, resolveWebAuthnBridgeUrl, resolveWebAuthnCeremonyLoadUrl } from "./passkey-links";

const PAGE = "https://api.test/desktop/webauthn-bridge";

it.each([
  [PAGE, "https://api.test/v1/", "https://api.test/v1/desktop/webauthn-bridge"],
  [`${PAGE}?a=1`, "https://api.test/v1", "https://api.test/v1/desktop/webauthn-bridge?a=1"],
  ["https://api.test/v1/desktop", "https://api.test/v1", "https://api.test/v1/desktop"],
  [PAGE, "https://api.test", PAGE],
])("finds the passkey page %s at the service's address %s", (page, api, expected) =>
  expect(resolveWebAuthnBridgeUrl(page, api)).toBe(expected),
);

const options = { bridgeUrl: PAGE, mode: "authenticate", challengeId: "c" } as const;

it.each([
  [{ ...options, token: "t" }, `${PAGE}?token=t&mode=authenticate&challengeId=c`],
  [{ ...options, webauthnOptions: { challenge: "x" } }, "https://api.test/"],
  [
    { ...options, bridgeUrl: "https://api.test/v1/desktop/webauthn-bridge/?a=1", webauthnOptions: {} },
    "https://api.test/v1",
  ],
])("loads the right passkey page for the request %o", (given, expected) =>
  expect(resolveWebAuthnCeremonyLoadUrl(given)).toBe(expected),
);

const encode = (result: object) => encodeURIComponent(encodeURIComponent(JSON.stringify(result)));

it.each([
  [`result=${encode({ ok: true, credential: { id: "50%" } })}`, { ok: true, credential: { id: "50%" } }],
  [`result=${encode({ ok: false, message: "No" })}`, { ok: false, error: "No" }],
  ["result=%7B", { ok: false, error: "Invalid passkey result." }],
  ["", { ok: false, error: "Missing passkey result." }],
])("reads the result of a passkey request from %s", (query, expected) =>
  expect(parseWebAuthnCallbackUrl(`tarnivex://auth/webauthn?${query}`)).toMatchObject(expected),
);

it("doesn't take other links for the result of a passkey request", () => {
  expect(parseWebAuthnCallbackUrl("tarnivex://auth/callback?result=1")).toBeNull();
});
