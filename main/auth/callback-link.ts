import { CancelledError, type PendingSlot } from "../base/pending-slot";

/** The provider's result in the link that leads back to the client. */
export type CallbackResult<Params> =
  { ok: true; params: Params } | { ok: false; failure: { error: string; errorDescription?: string } };

export interface CodeParams {
  code: string;
  state: string;
}

export function readCallbackFailure(query: URLSearchParams): CallbackResult<never> | null {
  const error = query.get("error");
  const errorDescription = query.get("error_description");
  return error ? { ok: false, failure: { error, ...(errorDescription && { errorDescription }) } } : null;
}

/** Returns null if the link doesn't contain a provider's result. */
export function readCodeCallback(query: URLSearchParams): CallbackResult<CodeParams> | null {
  const code = query.get("code");
  const state = query.get("state");
  return readCallbackFailure(query) ?? (code && state ? { ok: true, params: { code, state } } : null);
}

/** Gives the provider's result to the flow that is waiting for it. Returns whether there was one. */
export function settleWithCallback<Params extends { state: string }>(
  slot: PendingSlot<Params>,
  result: CallbackResult<Params> | null,
  messages: { cancelled: string; stateMismatch: string },
): boolean {
  const pending = result && slot.take();
  if (!pending) {
    return false;
  }
  if (result.ok && result.params.state === pending.state) {
    pending.resolve(result.params);
  } else if (result.ok) {
    pending.reject(new Error(messages.stateMismatch));
  } else {
    const { error, errorDescription } = result.failure;
    pending.reject(
      error === "access_denied" ? new CancelledError(messages.cancelled) : new Error(errorDescription ?? error),
    );
  }
  return true;
}
