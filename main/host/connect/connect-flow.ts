import {
  buildApiOriginRedirectUri,
  INTEGRATION_CALLBACK_PATHS,
  type IntegrationProvider,
} from "@shared/integrations/connect";
import { getApiBaseUrl } from "../../api/base-url";
import { openOAuthExternalBrowser } from "../../auth/browser-handoff";
import { type CallbackResult, settleWithCallback } from "../../auth/callback-link";
import { focusMainWindow } from "../../base/main-window";
import { createPendingSlot } from "../../base/pending-slot";
import { readCallbackQuery } from "./callback-url";

const INTEGRATION_FLOW_TIMEOUT_MS = 300_000;

interface ConnectProvider<Params> {
  /** The provider's name in messages. */
  label: string;
  readCallback(query: URLSearchParams): CallbackResult<Params> | null;
  /** Which pages may be opened in the browser. Defaults to the identity providers' sign-in pages. */
  isAllowedUrl?: (address: string) => boolean;
  /** Set if the provider's answer always uses the client's own scheme. */
  schemeOnly?: true;
}

/** The two requests to the service, before and after the user's consent in the browser. */
export interface Handshake<Params, Connection> {
  connect(request: { redirectUri: string }): Promise<{ authUrl: string; state: string }>;
  complete(request: Params & { redirectUri: string }): Promise<Connection>;
}

export interface ConnectFlow<Params> {
  /** Connects an account through the browser. A new run cancels an earlier one of the same provider. */
  run<Connection>(service: Handshake<Params, Connection>): Promise<Connection>;
  cancel(): void;
  /** Returns whether the link is this provider's answer and a run was waiting for it. */
  deliver(address: string): boolean;
  /** Like `deliver`, for an answer that arrived in another form. */
  settle(query: URLSearchParams): boolean;
}

export function createConnectFlow<Params extends { state: string }>(
  provider: IntegrationProvider,
  { label, readCallback, isAllowedUrl, schemeOnly }: ConnectProvider<Params>,
): ConnectFlow<Params> {
  const path = INTEGRATION_CALLBACK_PATHS[provider];
  const messages = {
    // The interface recognises a cancellation by the word "cancelled".
    cancelled: `${label} connection was cancelled.`,
    timedOut: `${label} connection timed out. Please try again.`,
  };
  const slot = createPendingSlot<Params>(messages);

  const settle = (query: URLSearchParams) => {
    const settled = settleWithCallback(slot, readCallback(query), messages);
    if (settled) {
      focusMainWindow();
    }
    return settled;
  };

  return {
    cancel: slot.cancel,
    settle,
    deliver(address) {
      const query = readCallbackQuery(address, path, schemeOnly);
      return query !== null && settle(query);
    },
    async run(service) {
      const redirectUri = buildApiOriginRedirectUri(getApiBaseUrl(), path);
      const { authUrl, state } = await service.connect({ redirectUri });
      const params = await openOAuthExternalBrowser(slot, {
        address: authUrl,
        state,
        timeoutMs: INTEGRATION_FLOW_TIMEOUT_MS,
        abandonedMessage: messages.cancelled,
        ...(isAllowedUrl && {
          isAllowedUrl,
          rejectedUrlMessage: `${label} authorization URL is not from ${label}.`,
        }),
      });
      return service.complete({ ...params, redirectUri });
    },
  };
}
