import { z } from "zod";
import { id, text, webAddress, webAddressUpTo } from "../common/fields";
import { refineWebRedirectUri } from "../links/oauth-urls";

export const userRefSchema = z.object({ id, username: z.string() });
export type UserRef = z.infer<typeof userRefSchema>;

/** "reauth_required" means that the user has to connect the account again. */
export const connectionHealthSchema = z.enum(["active", "reauth_required"]);

/** The address of the provider's page, and a random value that the callback has to return. */
export const connectResponseSchema = z.object({ authUrl: webAddress, state: z.string() });

const REDIRECT_URI_MAX_LENGTH = 500;

function handshake<Start extends z.ZodType<string>, End extends z.ZodType<string>>(start: Start, end: End) {
  const redirectUri = refineWebRedirectUri(end);
  return {
    connectRequest: z.object({ redirectUri: start }),
    /** `credential` lists the fields that the provider's callback contains in addition to `state`. */
    completeRequest: <Credential extends z.ZodRawShape>(credential: Credential) =>
      z.object({ state: text(1), ...credential, redirectUri }),
  };
}

const anyText = text(1, REDIRECT_URI_MAX_LENGTH);

/** For cloud drives and calendars, whose redirect address isn't validated. */
export const textHandshake = handshake(anyText, anyText);

/** For the other tools, whose redirect address must be valid. */
export const addressHandshake = handshake(webAddress, webAddressUpTo(REDIRECT_URI_MAX_LENGTH));

export const authorizationCode = { code: text(1) };

/** The addresses to which the providers redirect the browser: on the service, and in the app's own scheme. */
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

/** Uses only the origin of the API address. Throws if the address is invalid. */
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
