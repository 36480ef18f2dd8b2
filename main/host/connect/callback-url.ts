import { normalizeTarnivexPath } from "@shared/account/impersonation";
import { githubCompleteRequestSchema } from "@shared/integrations/github";
import { type CallbackResult, readCallbackFailure } from "../../auth/callback-link";

/** Returns the query of a link with this path, whether it uses the client's own scheme or a web address. */
export function readCallbackQuery(address: string, path: string, schemeOnly = false): URLSearchParams | null {
  if (!URL.canParse(address)) {
    return null;
  }
  const url = new URL(address);
  const isWeb = !schemeOnly && url.protocol === "https:" && url.pathname.replace(/\/+$/, "") === path;
  return isWeb || normalizeTarnivexPath(url) === path.slice(1) ? url.searchParams : null;
}

export interface TokenParams {
  token: string;
  state: string;
}

/** Trello sends the token itself instead of a code. */
export function readTokenCallback(query: URLSearchParams): CallbackResult<TokenParams> | null {
  const token = query.get("token");
  const state = query.get("state");
  return readCallbackFailure(query) ?? (token && state ? { ok: true, params: { token, state } } : null);
}

export interface InstallationParams {
  installationId: number;
  state: string;
}

/**
 * GitHub sends the id of an app's installation. Without one, the user has left GitHub's page without installing the
 * app.
 */
export function readInstallationCallback(query: URLSearchParams): CallbackResult<InstallationParams> | null {
  const failure = readCallbackFailure(query);
  const state = query.get("state");
  if (failure || !state) {
    return failure;
  }
  const given = query.get("installation_id");
  if (!given) {
    return { ok: false, state, error: "access_denied" };
  }
  const { data: installationId } = githubCompleteRequestSchema.shape.installationId.safeParse(given);
  return installationId === undefined
    ? { ok: false, state, error: "invalid_installation_id", errorDescription: "Invalid GitHub installation id." }
    : { ok: true, params: { installationId, state } };
}
