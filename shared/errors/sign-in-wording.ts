/*
 * Chooses the sentence shown when signing in or signing up fails. The details of the error come
 * from the service and may have any shape, so the parse functions check them first, and the
 * resolve functions build a sentence from the providers that remain. Without usable providers they
 * fall back to a general sentence. A separate check recognizes failures that mean the server can't
 * be reached.
 */
import {
  isOAuthProvider,
  OAUTH_PROVIDER_LABELS,
  OAUTH_PROVIDER_ORDER,
  type OAuthProvider,
} from "../account/oauth-providers";
import { readField } from "../common/read-field";
import { msg } from "../i18n/msg";
import { extractCode, readErrorMessage } from "./read-error";
import { getUserErrorMessage } from "./user-messages";

export const AUTH_API_UNREACHABLE_MESSAGE = msg(
  "Tarnivex can't reach the server. Check your connection and try again.",
);

/** When signing in, these codes mean that the address of the service is wrong. */
const UNREACHABLE_CODES: ReadonlySet<string | null> = new Set(["NOT_FOUND", "REQUEST_FAILED"]);
/**
 * Compared as whole sentences, so a changed wording on either side stops the match.
 */
const UNREACHABLE_MESSAGES: ReadonlySet<string | null> = new Set([
  getUserErrorMessage("NOT_FOUND"),
  "Request failed",
  "Unexpected response from server",
]);

/**
 * Either a matching code or a matching message is enough. Null means that this is some other
 * failure, which the caller has to word itself.
 */
export const resolveAuthEntryErrorMessage = (failure: unknown): string | null =>
  UNREACHABLE_CODES.has(extractCode(failure)) || UNREACHABLE_MESSAGES.has(readErrorMessage(failure))
    ? AUTH_API_UNREACHABLE_MESSAGE
    : null;

/**
 * Only the beginning has to match, so text added after the sentence does no harm. If the message
 * was shown in another language, pass the same translate function, or it won't be recognized.
 */
export const isAuthApiUnreachableMessage = (
  message: string | null | undefined,
  translate = (text: string) => text,
): boolean => message?.startsWith(translate(AUTH_API_UNREACHABLE_MESSAGE)) ?? false;

/**
 * Anything but a list counts as empty, while the entries stay unchecked, so that callers can still
 * see unknown ones.
 */
function readLinkedProviders(details: unknown): readonly unknown[] {
  const linked = readField(details, "linkedProviders");
  return Array.isArray(linked) ? linked : [];
}

/** In the order in which the service listed them, without unknown providers. */
export const parseLinkedProvidersFromDetails = (details: unknown): OAuthProvider[] =>
  readLinkedProviders(details).filter(isOAuthProvider);

export function parseOAuthProviderFromDetails(details: unknown): OAuthProvider | null {
  const provider = readField(details, "provider");
  return isOAuthProvider(provider) ? provider : null;
}

/** In a fixed order, without duplicates. */
export const normalizeLinkedProviders = (providers: readonly unknown[]): OAuthProvider[] =>
  OAUTH_PROVIDER_ORDER.filter((provider) => providers.includes(provider));

export const formatLinkedProviders = (providers: readonly OAuthProvider[]): string =>
  providers.map((provider) => OAUTH_PROVIDER_LABELS[provider]).join(" or ") || "your connected account";

/**
 * Goes by the first letter, not the sound, which is enough for labels like "Apple" and "Google".
 */
export const indefiniteArticle = (label: string): string => (/^[aeiou]/i.test(label) ? "An" : "A");

/**
 * Known providers are named even if the list also has unknown ones, unlike in
 * resolveEmailAlreadyExistsMessage.
 */
export function resolveInvalidCredentialsMessage(details: unknown): string {
  const linked = parseLinkedProvidersFromDetails(details);
  const providers = formatLinkedProviders(linked);
  return linked.length > 0
    ? `This account uses ${providers} sign-in. Try signing in with ${providers} instead.`
    : getUserErrorMessage("INVALID_CREDENTIALS");
}

/** If one provider is unknown, the whole list is ignored. */
export function resolveEmailAlreadyExistsMessage(details: unknown): string {
  const linked = readLinkedProviders(details);
  // An empty list passes this check too, but stays empty and so leads to the general sentence
  // below.
  const providers = linked.every(isOAuthProvider) ? normalizeLinkedProviders(linked) : [];
  if (providers.length === 0) {
    return getUserErrorMessage("EMAIL_ALREADY_EXISTS");
  }
  // The sentence has room for three names. With two, third is undefined and the names are joined
  // by "or".
  const [first, second, third] = providers.map((provider) => OAUTH_PROVIDER_LABELS[provider]);
  const named = third ? `${first}, ${second}, or ${third}` : formatLinkedProviders(providers);
  return `${indefiniteArticle(named)} ${named} account with this email already exists. Try signing in with ${named} instead.`;
}

/** The user signed in with a provider, but the account has a password. */
export function resolveOAuthPasswordRequiredMessage(details: unknown): string {
  const linked = parseLinkedProvidersFromDetails(details);
  // The provider named in the details comes first. Otherwise a single linked one is used; with
  // several, it's unclear which the user tried, so none is named.
  const provider = parseOAuthProviderFromDetails(details) ?? (linked.length === 1 ? linked[0] : undefined);
  const instead = provider ? `instead of ${OAUTH_PROVIDER_LABELS[provider]}` : "instead";
  return `This email already has a password. Sign in with email and password ${instead}.`;
}

/** Some answers only say this in their message, without a code. */
export function isOAuthPasswordRequiredApiMessage(apiMessage: string | null | undefined): boolean {
  // Lower case on both sides, so "OAuth: Password Required" matches. A missing message becomes
  // empty text, which doesn't.
  const message = apiMessage?.toLowerCase() ?? "";
  return message.includes("password required") && message.includes("oauth");
}

/** If the account uses a provider to sign in, don't suggest creating another one. */
export const shouldSuggestSignupOnLoginError = (code: string, details: unknown): boolean =>
  code === "INVALID_CREDENTIALS" && parseLinkedProvidersFromDetails(details).length === 0;
