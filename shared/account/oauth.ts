import { z } from "zod";
import { text, webAddress } from "../common/fields";
import { mfaStateSchema } from "./mfa";
import { OAUTH_PROVIDER_ORDER } from "./oauth-providers";
import { trustedDeviceToken } from "./sign-in";

export const oauthProviderSchema = z.enum(OAUTH_PROVIDER_ORDER);
/** All providers also offer a sign-in page in the browser. */
export const oauthBrowserProviderSchema = oauthProviderSchema;

export const oauthPlatformSchema = z.enum(["desktop", "mobile", "staff"]);
export type OAuthPlatform = z.infer<typeof oauthPlatformSchema>;

export const oauthStartRequestSchema = z.object({
  provider: oauthBrowserProviderSchema,
  redirectUri: text(1),
  platform: oauthPlatformSchema,
});

/** The address of the provider's page, and a random value that the callback has to return. */
export const oauthStartResponseSchema = z.object({ authorizationUrl: webAddress, state: z.string() });

export const oauthAppleFullNameSchema = z.object({ givenName: text(1), familyName: text(1) }).partial();

export const oauthCompleteRequestSchema = z.object({
  provider: oauthBrowserProviderSchema,
  code: text(1),
  state: text(1),
  redirectUri: text(1),
  password: text(1).optional(),
  trustedDeviceToken,
  appleFullName: oauthAppleFullNameSchema.optional(),
});

export const oauthAppleRequestSchema = z.object({
  identityToken: text(1),
  authorizationCode: text(1).optional(),
  fullName: oauthAppleFullNameSchema.optional(),
  platform: oauthPlatformSchema,
  trustedDeviceToken,
});
export type OAuthAppleRequest = z.infer<typeof oauthAppleRequestSchema>;

/** The ways in which the user can sign in. */
export const authMethodsResponseSchema = z.object({
  hasPassword: z.boolean(),
  linkedProviders: z.array(oauthProviderSchema),
  mfa: mfaStateSchema,
});
export type AuthMethods = z.infer<typeof authMethodsResponseSchema>;

/** The `details` of an error with the code "EMAIL_ALREADY_EXISTS". */
export const emailAlreadyExistsDetailsSchema = z.object({ linkedProviders: z.array(oauthProviderSchema).optional() });

export const OAUTH_DESKTOP_LOOPBACK_PORT = 49152;
export const OAUTH_DESKTOP_LOOPBACK_PORT_COUNT = 16;
/** The addresses on this device to which a provider may redirect the browser after signing in. */
export const OAUTH_DESKTOP_LOOPBACK_PORTS: readonly number[] = Array.from(
  { length: OAUTH_DESKTOP_LOOPBACK_PORT_COUNT },
  (_, offset) => OAUTH_DESKTOP_LOOPBACK_PORT + offset,
);
