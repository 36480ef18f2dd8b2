import { normalizeTarnivexPath } from "@shared/account/impersonation";
import { githubCompleteRequestSchema } from "@shared/integrations/github";
import { type CallbackResult, readCallbackFailure } from "../../auth/callback-link";

/** The query of a link that leads to this path, behind the client's own scheme or on the web. */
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

/** Trello hands out its token at once, not a code for one. */
export function readTokenCallback(query: URLSearchParams): CallbackResult<TokenParams> | null {
  const token = query.get("token");
  const state = query.get("state");
  return readCallbackFailure(query) ?? (token && state ? { ok: true, params: { token, state } } : null);
}

export interface InstallationParams {
  installationId: number;
  state: string;
}

/** GitHub sends back the installation of an app. None means that the user left its page without one. */
export function readInstallationCallback(query: URLSearchParams): CallbackResult<InstallationParams> | null {
  const failure = readCallbackFailure(query);
  const state = query.get("state");
  if (failure || !state) {
    return failure;
  }
  const given = query.get("installation_id");
  if (!given) {
    return { ok: false, failure: { error: "access_denied" } };
  }
  const { data: installationId } = githubCompleteRequestSchema.shape.installationId.safeParse(given);
  return installationId === undefined
    ? {
        ok: false,
        failure: { error: "invalid_installation_id", errorDescription: "Invalid GitHub installation id." },
      }
    : { ok: true, params: { installationId, state } };
}
