/*
 * Builds the address of the page on which a provider asks a user for consent, with a new state for
 * each request. askConsent looks up the page, adds the query and returns the state beside the
 * address, so that the caller can match it to the answer that comes back.
 */
import type { OAuthProvider } from "@shared/account/oauth-providers";
import type { IntegrationProvider } from "@shared/integrations/connect";
import { randomSecret } from "../accounts";

/** Where each provider asks its users for consent. The client opens no other page. */
const PAGES: Readonly<Record<IntegrationProvider | OAuthProvider, string>> = {
  google: "https://accounts.google.com/o/oauth2/v2/auth",
  microsoft: "https://login.microsoftonline.com/common/oauth2/v2.0/authorize",
  apple: "https://appleid.apple.com/auth/authorize",
  google_drive: "https://accounts.google.com/o/oauth2/v2/auth",
  onedrive: "https://login.microsoftonline.com/common/oauth2/v2.0/authorize",
  dropbox: "https://www.dropbox.com/oauth2/authorize",
  google_calendar: "https://accounts.google.com/o/oauth2/v2/auth",
  microsoft_calendar: "https://login.microsoftonline.com/common/oauth2/v2.0/authorize",
  github: "https://github.com/apps/tarnivex/installations/new",
  slack: "https://slack.com/oauth/v2/authorize",
  figma: "https://www.figma.com/oauth",
  notion: "https://api.notion.com/v1/oauth/authorize",
  trello: "https://trello.com/1/authorize",
  asana: "https://app.asana.com/-/oauth_authorize",
};

export function askConsent(
  provider: IntegrationProvider | OAuthProvider,
  redirectUri: string,
  wishes: Readonly<Record<string, string>> = {},
): { authUrl: string; state: string } {
  const state = randomSecret(16);
  // agreeAt reads redirect_uri and state from this query and refuses an address that lacks either.
  // The wishes come last, so they can replace the default response_type.
  const query = new URLSearchParams({ response_type: "code", redirect_uri: redirectUri, state, ...wishes });
  return { authUrl: `${PAGES[provider]}?${query}`, state };
}
