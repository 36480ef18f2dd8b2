import { z } from "zod";
import { id, text, webAddress, webAddressUpTo } from "../common/fields";
import { refineWebRedirectUri } from "../links/oauth-urls";

export const userRefSchema = z.object({ id, username: z.string() });
export type UserRef = z.infer<typeof userRefSchema>;

/** "reauth_required": the user has to connect the account again. */
export const connectionHealthSchema = z.enum(["active", "reauth_required"]);

/** The provider's page to open, and the value that its callback has to bring back. */
export const connectResponseSchema = z.object({ authUrl: webAddress, state: z.string() });

const REDIRECT_URI_MAX_LENGTH = 500;

function handshake<Start extends z.ZodType<string>, End extends z.ZodType<string>>(start: Start, end: End) {
  const redirectUri = refineWebRedirectUri(end);
  return {
    connectRequest: z.object({ redirectUri: start }),
    /** `credential` is what the provider's callback carries besides the state. */
    completeRequest: <Credential extends z.ZodRawShape>(credential: Credential) =>
      z.object({ state: text(1), ...credential, redirectUri }),
  };
}

const anyText = text(1, REDIRECT_URI_MAX_LENGTH);

/** How cloud drives and calendars connect: the redirect address is any text. */
export const textHandshake = handshake(anyText, anyText);

/** How the other tools connect: the redirect address has to parse. */
export const addressHandshake = handshake(webAddress, webAddressUpTo(REDIRECT_URI_MAX_LENGTH));

export const authorizationCode = { code: text(1) };

/** Where each provider sends the browser back to, on the service's origin and behind the app's own scheme. */
export const INTEGRATION_CALLBACK_PATHS = {
  google_drive: "/integrations/google-drive/callback",
  onedrive: "/integrations/onedrive/callback",
  dropbox: "/integrations/dropbox/callback",
  google_calendar: "/integrations/google-calendar/callback",
  microsoft_calendar: "/integrations/microsoft-calendar/callback",
  github: "/integrations/github/callback",
  slack: "/integrations/slack/callback",
  figma: "/integrations/figma/callback",
  notion: "/integrations/notion/callback",
  trello: "/integrations/trello/callback",
  asana: "/integrations/asana/callback",
} as const;
export type IntegrationProvider = keyof typeof INTEGRATION_CALLBACK_PATHS;

export const integrationCallbackAppLink = (provider: IntegrationProvider): string =>
  `tarnivex:/${INTEGRATION_CALLBACK_PATHS[provider]}`;

/** The path of the API base itself is dropped. A base that is no address throws. */
export const buildApiOriginRedirectUri = (apiBaseUrl: string, path: string): string =>
  new URL(apiBaseUrl).origin + path;

const redirectUriOf = (provider: IntegrationProvider) => (apiBaseUrl: string) =>
  buildApiOriginRedirectUri(apiBaseUrl, INTEGRATION_CALLBACK_PATHS[provider]);

export const buildGoogleDriveIntegrationApiOriginRedirectUri = redirectUriOf("google_drive");
export const buildOneDriveIntegrationApiOriginRedirectUri = redirectUriOf("onedrive");
export const buildDropboxIntegrationApiOriginRedirectUri = redirectUriOf("dropbox");
export const buildGoogleCalendarApiOriginRedirectUri = redirectUriOf("google_calendar");
export const buildMicrosoftCalendarApiOriginRedirectUri = redirectUriOf("microsoft_calendar");
export const buildGithubIntegrationApiOriginRedirectUri = redirectUriOf("github");
export const buildSlackIntegrationApiOriginRedirectUri = redirectUriOf("slack");
export const buildFigmaIntegrationApiOriginRedirectUri = redirectUriOf("figma");
export const buildNotionIntegrationApiOriginRedirectUri = redirectUriOf("notion");
export const buildTrelloIntegrationApiOriginRedirectUri = redirectUriOf("trello");
export const buildAsanaIntegrationApiOriginRedirectUri = redirectUriOf("asana");
