// This file has no schema, so that the sign-in screen can show its error messages without loading the validation
// library.

/** The order in which messages list the providers. */
export const OAUTH_PROVIDER_ORDER = ["google", "microsoft", "apple"] as const;
export type OAuthProvider = (typeof OAUTH_PROVIDER_ORDER)[number];

export const OAUTH_PROVIDER_LABELS: Readonly<Record<OAuthProvider, string>> = {
  google: "Google",
  microsoft: "Microsoft",
  apple: "Apple",
};

export const isOAuthProvider = (value: unknown): value is OAuthProvider =>
  OAUTH_PROVIDER_ORDER.some((provider) => provider === value);
