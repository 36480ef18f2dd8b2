import { mapWebAuthnClientErrorMessage, WEBAUTHN_TIMED_OUT_MESSAGE } from "@shared/account/webauthn-messages";
import { getApiBaseUrl } from "../api/base-url";
import { focusMainWindow } from "../base/main-window";
import { createPendingSlot } from "../base/pending-slot";
import { openOAuthExternalBrowser } from "./browser-handoff";
import {
  isAllowedWebAuthnBridgeOpenUrl,
  parseWebAuthnCallbackUrl,
  resolveWebAuthnBridgeUrl,
  resolveWebAuthnCeremonyLoadUrl,
  type WebAuthnBridgeOptions,
  type WebAuthnBridgeResult,
} from "./passkey-links";
import { runInPasskeyWindow } from "./passkey-window";

const WEBAUTHN_SYSTEM_BROWSER_TIMEOUT_MS = 300_000;
const WEBAUTHN_ENROLLMENT_CANCELLED_MESSAGE =
  "The passkey step in your browser was cancelled. Try again when you are ready.";

/** Only one passkey ceremony can run at a time. */
const ceremony = createPendingSlot<WebAuthnBridgeResult>({
  cancelled: "Another passkey ceremony is already in progress.",
  timedOut: WEBAUTHN_TIMED_OUT_MESSAGE,
});

export function deliverWebAuthnCallbackUrl(address: string): boolean {
  const result = parseWebAuthnCallbackUrl(address);
  if (result) {
    // Any web page can open such a link, so it may say that the user cancelled, but not in its own words.
    const isOwnText = result.error?.trim() === mapWebAuthnClientErrorMessage(result.error);
    ceremony.take()?.resolve(isOwnText ? { ...result, error: undefined } : result);
  }
  return result !== null;
}

/**
 * Only Windows lets other programs than browsers use passkeys. But without a token, the client has to make the request
 * itself, which it can only do in its own window.
 */
const shouldUseSystemBrowserForWebAuthn = ({ token }: WebAuthnBridgeOptions): boolean =>
  process.platform !== "win32" && token !== undefined;

async function runInSystemBrowser(address: string): Promise<WebAuthnBridgeResult> {
  try {
    return await openOAuthExternalBrowser(ceremony, {
      address,
      timeoutMs: WEBAUTHN_SYSTEM_BROWSER_TIMEOUT_MS,
      isAllowedUrl: (url) => isAllowedWebAuthnBridgeOpenUrl(url, getApiBaseUrl()),
      rejectedUrlMessage: "Passkey setup URL is not from the Tarnivex API.",
      abandonedMessage: WEBAUTHN_ENROLLMENT_CANCELLED_MESSAGE,
    });
  } finally {
    focusMainWindow();
  }
}

/** Lets the user make or use a passkey and answers with what the authenticator gave. */
export async function runWebAuthnBridge(options: WebAuthnBridgeOptions): Promise<Record<string, unknown>> {
  const bridgeUrl = resolveWebAuthnBridgeUrl(options.bridgeUrl, getApiBaseUrl());
  const address = resolveWebAuthnCeremonyLoadUrl({ ...options, bridgeUrl });
  const { ok, credential, error } = shouldUseSystemBrowserForWebAuthn(options)
    ? await runInSystemBrowser(address)
    : await runInPasskeyWindow(ceremony, address, options.webauthnOptions);
  if (!ok || !credential) {
    throw new Error(mapWebAuthnClientErrorMessage(error));
  }
  return credential;
}
