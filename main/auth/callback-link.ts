import { CancelledError, type PendingSlot } from "../base/pending-slot";

/** The provider's result in the link that leads back to the client. */
export type CallbackResult<Params> =
  { ok: true; params: Params } | { ok: false; state: string | null; error: string; errorDescription?: string };

export interface CodeParams {
  code: string;
  state: string;
}

export function readCallbackFailure(query: URLSearchParams): CallbackResult<never> | null {
  const error = query.get("error");
  const errorDescription = query.get("error_description");
  return error ? { ok: false, state: query.get("state"), error, ...(errorDescription && { errorDescription }) } : null;
}

/** Returns null if the link doesn't contain a provider's result. */
export function readCodeCallback(query: URLSearchParams): CallbackResult<CodeParams> | null {
  const code = query.get("code");
  const state = query.get("state");
  return readCallbackFailure(query) ?? (code && state ? { ok: true, params: { code, state } } : null);
}

/**
 * Gives the provider's result to the flow that is waiting for it. Returns whether there was one. Any web page can open
 * such a link, so one without the flow's `state` is ignored.
 */
export function settleWithCallback<Params extends { state: string }>(
  slot: PendingSlot<Params>,
  result: CallbackResult<Params> | null,
  messages: { cancelled: string },
): boolean {
  const state = result?.ok ? result.params.state : result?.state;
  const pending = result && state && state === slot.expectedState() ? slot.take() : null;
  if (!result || !pending) {
    return false;
  }
  if (result.ok) {
    pending.resolve(result.params);
  } else {
    const { error, errorDescription } = result;
    pending.reject(
      error === "access_denied" ? new CancelledError(messages.cancelled) : new Error(errorDescription ?? error),
    );
  }
  return true;
}
