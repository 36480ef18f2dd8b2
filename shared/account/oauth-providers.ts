// Without a schema: the first screen words its failures with these, and should not load a validator for it.

/** In the order in which sentences name them. */
export const OAUTH_PROVIDER_ORDER = ["google", "microsoft", "apple"] as const;
export type OAuthProvider = (typeof OAUTH_PROVIDER_ORDER)[number];

export const OAUTH_PROVIDER_LABELS: Readonly<Record<OAuthProvider, string>> = {
  google: "Google",
  microsoft: "Microsoft",
  apple: "Apple",
};

export const isOAuthProvider = (value: unknown): value is OAuthProvider =>
  OAUTH_PROVIDER_ORDER.some((provider) => provider === value);
