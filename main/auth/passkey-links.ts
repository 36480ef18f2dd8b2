import { normalizeTarnivexPath } from "@shared/account/impersonation";
import { z } from "zod";

/** The service's own page, on which passkeys are made and used. */
const BRIDGE_PATH = "/desktop/webauthn-bridge";
const BRIDGE_PATH_END = /\/desktop\/webauthn-bridge\/?$/;

const WEBAUTHN_CALLBACK_PATH = "auth/webauthn";

export interface WebAuthnBridgeOptions {
  bridgeUrl: string;
  mode: "register" | "authenticate";
  /** Lets the page speak for this ceremony. */
  token?: string;
  challengeId?: string;
  /** What the authenticator is asked, by the client itself, where the service gave no token for its page. */
  webauthnOptions?: Record<string, unknown>;
}

const withoutLastSlash = (path: string) => path.replace(/\/$/, "");

export const deriveDefaultWebAuthnBridgeUrl = (apiBaseUrl: string): string =>
  withoutLastSlash(apiBaseUrl) + BRIDGE_PATH;

/** The service names its page without the path that the API may lie under. */
export function resolveWebAuthnBridgeUrl(bridgeUrl: string, apiBaseUrl: string): string {
  const apiPath = withoutLastSlash(new URL(apiBaseUrl).pathname);
  const url = new URL(bridgeUrl);
  if (apiPath === "" || url.pathname.startsWith(`${apiPath}/`)) {
    return bridgeUrl;
  }
  url.pathname = `${apiPath}/${url.pathname}`.replace(/\/{2,}/g, "/");
  return url.href;
}

/** Without a token, a bare page of the same origin: it only carries the question to the authenticator. */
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

/** How a ceremony ended, as the page tells it. */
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

/** Null for any other link. */
export function parseWebAuthnCallbackUrl(address: string): WebAuthnBridgeResult | null {
  const url = URL.canParse(address) ? new URL(address) : null;
  if (!url || normalizeTarnivexPath(url) !== WEBAUTHN_CALLBACK_PATH) {
    return null;
  }
  const result = url.searchParams.get("result");
  return result === null ? failed("Missing passkey result.") : readResult(result);
}
