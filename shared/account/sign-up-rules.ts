import { INVALID_EMAIL_MESSAGE } from "../common/fields";
import { getUserErrorMessage } from "../errors/user-messages";
import { msg } from "../i18n/msg";

export const PASSWORD_MIN_LENGTH = 8;

const words = (text: string): ReadonlySet<string> => new Set(text.trim().split(/\s+/));

const DISPOSABLE_EMAIL_DOMAINS = words(`
  10minutemail.com 10minutemail.net 20minutemail.com burnermail.io discard.email dispostable.com dropmail.me
  emailondeck.com fakeinbox.com getairmail.com getnada.com grr.la guerrillamail.com guerrillamail.net guerrillamail.org
  inboxkitten.com mail-temp.com mailcatch.com maildrop.cc mailinator.com mailnesia.com mintemail.com moakt.com
  mohmal.com mytemp.email sharklasers.com spamgourmet.com temp-mail.io temp-mail.org tempail.com tempmail.dev
  throwawaymail.com trashmail.com yopmail.com yopmail.net`);

const EXAMPLE_DOMAINS = words("example.com example.net example.org");

const GMAIL_DOMAINS = words("gmail.com googlemail.com");

const CONSUMER_MAIL_DOMAINS = words(`
  gmail.com googlemail.com outlook.com hotmail.com live.com msn.com yahoo.com ymail.com icloud.com me.com mac.com
  aol.com gmx.com gmx.net proton.me protonmail.com`);

/** Names such as "test" that are not accepted at public e-mail providers. */
const PLACEHOLDER_LOCAL_PARTS = words(`
  admin administrator asdf demo example fake guest mailer-daemon nobody no-reply noreply qwerty temp temporary test
  tester testing user xxx`);

interface EmailParts {
  local: string;
  domain: string;
}

export function parseEmailParts(email: string): EmailParts | null {
  const [, local, domain] = /^([^\s@]+)@([^\s@.][^\s@]*)$/.exec(email.trim().toLowerCase()) ?? [];
  const firstDot = domain?.indexOf(".") ?? -1;
  return local && domain && firstDot > 0 && firstDot < domain.length - 1 ? { local, domain } : null;
}

/** The part before the "@" without everything that the provider ignores: text after a "+", and for Gmail all dots. */
export function normalizeLocalPart(local: string, domain: string): string {
  const [name = ""] = CONSUMER_MAIL_DOMAINS.has(domain) ? local.split("+", 1) : [local];
  return GMAIL_DOMAINS.has(domain) ? name.replaceAll(".", "") : name;
}

interface SignupEmailVerdict {
  code: "VALIDATION_ERROR" | "EMAIL_DISPOSABLE" | "EMAIL_NOT_DELIVERABLE";
  message: string;
}

/** Returns null if the address is accepted. */
export function evaluateSignupEmail(email: string): SignupEmailVerdict | null {
  const refuse = (code: SignupEmailVerdict["code"], message = getUserErrorMessage(code)) => ({ code, message });
  const parts = parseEmailParts(email);
  if (!parts) {
    return refuse("VALIDATION_ERROR", INVALID_EMAIL_MESSAGE);
  }
  const { local, domain } = parts;
  if (DISPOSABLE_EMAIL_DOMAINS.has(domain)) {
    return refuse("EMAIL_DISPOSABLE");
  }
  const isPlaceholder =
    CONSUMER_MAIL_DOMAINS.has(domain) && PLACEHOLDER_LOCAL_PARTS.has(normalizeLocalPart(local, domain));
  return EXAMPLE_DOMAINS.has(domain) || isPlaceholder ? refuse("EMAIL_NOT_DELIVERABLE") : null;
}

export const resolveSignupEmailFieldError = (email: string): string | null =>
  email.trim() === "" ? msg("Enter your email address.") : (evaluateSignupEmail(email)?.message ?? null);

export const passwordRuleChecks = (password: string) => [
  { id: "length", label: msg("8+ characters"), met: password.length >= PASSWORD_MIN_LENGTH },
  { id: "numberOrSymbol", label: msg("A number or symbol"), met: /[^A-Za-z]/.test(password) },
];

const PASSWORD_RULES_MESSAGE = msg("Use 8 or more characters, with a number or symbol.");

export const resolvePasswordRulesError = (password: string): string | null =>
  passwordRuleChecks(password).every(({ met }) => met) ? null : PASSWORD_RULES_MESSAGE;
