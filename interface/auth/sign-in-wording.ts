import { extractCode, readErrorMessage } from "@shared/errors/read-error";
import { getUserErrorMessage } from "@shared/errors/user-messages";

export const AUTH_API_UNREACHABLE_MESSAGE = "Tarnivex can't reach the server. Check your connection and try again.";

/** At sign-in these say that the service's address leads nowhere, not that an item is missing. */
const UNREACHABLE_CODES = ["NOT_FOUND", "REQUEST_FAILED"];
const UNREACHABLE_MESSAGES = [getUserErrorMessage("NOT_FOUND"), "Request failed", "Unexpected response from server"];

export function resolveAuthEntryErrorMessage(failure: unknown): string | null {
  const unreachable =
    UNREACHABLE_CODES.includes(extractCode(failure) ?? "") ||
    UNREACHABLE_MESSAGES.includes(readErrorMessage(failure) ?? "");
  return unreachable ? AUTH_API_UNREACHABLE_MESSAGE : null;
}

export const isAuthApiUnreachableMessage = (message: string | null | undefined): boolean =>
  message?.startsWith(AUTH_API_UNREACHABLE_MESSAGE) ?? false;

const OAUTH_PROVIDER_LABELS = { google: "Google", microsoft: "Microsoft", apple: "Apple" };
type OAuthProvider = keyof typeof OAUTH_PROVIDER_LABELS;

const isProvider = (value: unknown): value is OAuthProvider =>
  typeof value === "string" && Object.hasOwn(OAUTH_PROVIDER_LABELS, value);

function readLinkedProviders(details: unknown): readonly unknown[] {
  const linked: unknown =
    typeof details === "object" && details !== null ? Reflect.get(details, "linkedProviders") : undefined;
  return Array.isArray(linked) ? linked : [];
}

/** In the order the service gave; what is no provider is skipped. */
export const parseLinkedProvidersFromDetails = (details: unknown): OAuthProvider[] =>
  readLinkedProviders(details).filter(isProvider);

export function resolveInvalidCredentialsMessage(details: unknown): string {
  const providers = parseLinkedProvidersFromDetails(details)
    .map((provider) => OAUTH_PROVIDER_LABELS[provider])
    .join(" or ");
  return providers
    ? `This account uses ${providers} sign-in. Try signing in with ${providers} instead.`
    : getUserErrorMessage("INVALID_CREDENTIALS");
}

/** In a fixed order, each once; one unknown provider makes the whole list worthless. */
export function resolveEmailAlreadyExistsMessage(details: unknown): string {
  const linked = readLinkedProviders(details);
  const providers: readonly string[] = linked.every(isProvider) ? linked : [];
  const labels = Object.entries(OAUTH_PROVIDER_LABELS).flatMap(([provider, label]) =>
    providers.includes(provider) ? label : [],
  );
  if (labels.length === 0) {
    return getUserErrorMessage("EMAIL_ALREADY_EXISTS");
  }
  const named = labels.length === 3 ? `${labels[0]}, ${labels[1]}, or ${labels[2]}` : labels.join(" or ");
  return `${named === "Apple" ? "An" : "A"} ${named} account with this email already exists. Try signing in with ${named} instead.`;
}

/** An account known to sign in through a provider is never offered a second one. */
export const shouldSuggestSignupOnLoginError = (code: string, details: unknown): boolean =>
  code === "INVALID_CREDENTIALS" && parseLinkedProvidersFromDetails(details).length === 0;
