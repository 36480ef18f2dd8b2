import type { z } from "zod";

const GOOGLE_AUTHORIZE_PREFIX = "/o/oauth2/";
const MICROSOFT_AUTHORIZE_SUFFIX = "/oauth2/v2.0/authorize";
const APPLE_AUTHORIZE_PATH = "/auth/authorize";

const ALLOWED_HOSTS: ReadonlyMap<string, (path: string) => boolean> = new Map([
  ["accounts.google.com", (path) => path.includes(GOOGLE_AUTHORIZE_PREFIX)],
  ["login.microsoftonline.com", (path) => path.endsWith(MICROSOFT_AUTHORIZE_SUFFIX)],
  ["appleid.apple.com", (path) => path === APPLE_AUTHORIZE_PATH],
]);

/** Whether an address from the service is the sign-in page of a known provider and may be opened in the browser. */
export function isAllowedOAuthAuthorizationUrl(url: string): boolean {
  if (!URL.canParse(url)) {
    return false;
  }
  const { protocol, hostname, pathname } = new URL(url);
  return protocol === "https:" && ALLOWED_HOSTS.get(hostname)?.(pathname) === true;
}

/** Whether the provider would redirect to an app scheme instead of a web address. */
export const isOAuthNativeRedirectUri = (redirectUri: string): boolean =>
  URL.canParse(redirectUri) && !["http:", "https:"].includes(new URL(redirectUri).protocol);

export const refineWebRedirectUri = <Schema extends z.ZodType<string>>(schema: Schema) =>
  schema.refine((redirectUri) => !isOAuthNativeRedirectUri(redirectUri), {
    error: "redirectUri must be an HTTPS API-origin callback, not a custom scheme",
  });
