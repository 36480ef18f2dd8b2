import { normalizeTarnivexPath } from "@shared/account/impersonation";
import { z } from "zod";

/** The service's page on which passkeys are created and used. */
const BRIDGE_PATH = "/desktop/webauthn-bridge";
const BRIDGE_PATH_END = /\/desktop\/webauthn-bridge\/?$/;

const WEBAUTHN_CALLBACK_PATH = "auth/webauthn";

export interface WebAuthnBridgeOptions {
  bridgeUrl: string;
  mode: "register" | "authenticate";
  /** Allows the page to act for this sign-in or registration. */
  token?: string;
  challengeId?: string;
  /** The options for the passkey request. The client makes the request itself if the service has given no token. */
  webauthnOptions?: Record<string, unknown>;
}

const withoutLastSlash = (path: string) => path.replace(/\/$/, "");

export const deriveDefaultWebAuthnBridgeUrl = (apiBaseUrl: string): string =>
  withoutLastSlash(apiBaseUrl) + BRIDGE_PATH;

/** Adds the path of the API to the page's address, because the service leaves it out. */
export function resolveWebAuthnBridgeUrl(bridgeUrl: string, apiBaseUrl: string): string {
  const apiPath = withoutLastSlash(new URL(apiBaseUrl).pathname);
  const url = new URL(bridgeUrl);
  if (apiPath === "" || url.pathname.startsWith(`${apiPath}/`)) {
    return bridgeUrl;
  }
  url.pathname = `${apiPath}/${url.pathname}`.replace(/\/{2,}/g, "/");
  return url.href;
}

/** Returns the page to open. Without a token, it only serves the client for its own passkey request. */
export function resolveWebAuthnCeremonyLoadUrl({
  bridgeUrl,
  token,
  mode,
  challengeId,
  webauthnOptions,
}: WebAuthnBridgeOptions): string {
  const url = new URL(bridgeUrl);
  if (webauthnOptions && !token) {
    return url.origin + (url.pathname.replace(BRIDGE_PATH_END, "") || "/");
  }
  for (const [name, value] of Object.entries({ token, mode, challengeId })) {
    if (value) {
      url.searchParams.set(name, value);
    }
  }
  return url.href;
}

export const isAllowedWebAuthnBridgeOpenUrl = (address: string, apiBaseUrl: string): boolean =>
  URL.canParse(address) && new URL(address).origin === new URL(apiBaseUrl).origin;

const text = z.string().optional().catch(undefined);

/** The result that the passkey page reports. */
export const webAuthnBridgeResultSchema = z
  .object({ ok: z.boolean(), credential: z.record(z.string(), z.unknown()).nullish(), error: text, message: text })
  .transform(({ ok, credential, error, message }) => ({ ok, credential, error: error ?? message }));
export type WebAuthnBridgeResult = z.output<typeof webAuthnBridgeResultSchema>;

const failed = (error: string): WebAuthnBridgeResult => ({ ok: false, credential: null, error });

function readResult(value: string): WebAuthnBridgeResult {
  try {
    return webAuthnBridgeResultSchema.parse(JSON.parse(decodeURIComponent(value)));
  } catch {
    return failed("Invalid passkey result.");
  }
}

/** Reads the result from the link back to the client. Returns null for any other link. */
export function parseWebAuthnCallbackUrl(address: string): WebAuthnBridgeResult | null {
  const url = URL.canParse(address) ? new URL(address) : null;
  if (!url || normalizeTarnivexPath(url) !== WEBAUTHN_CALLBACK_PATH) {
    return null;
  }
  const result = url.searchParams.get("result");
  return result === null ? failed("Missing passkey result.") : readResult(result);
}
