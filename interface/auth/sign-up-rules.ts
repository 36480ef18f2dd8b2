import { getUserErrorMessage } from "@shared/errors/user-messages";

export const PASSWORD_MIN_LENGTH = 8;

const DISPOSABLE_EMAIL_DOMAINS = new Set(
  `10minutemail.com 10minutemail.net 20minutemail.com burnermail.io discard.email dispostable.com dropmail.me
  emailondeck.com fakeinbox.com getairmail.com getnada.com grr.la guerrillamail.com guerrillamail.net guerrillamail.org
  inboxkitten.com mail-temp.com mailcatch.com maildrop.cc mailinator.com mailnesia.com mintemail.com moakt.com
  mohmal.com mytemp.email sharklasers.com spamgourmet.com temp-mail.io temp-mail.org tempail.com tempmail.dev
  throwawaymail.com trashmail.com yopmail.com yopmail.net`.split(/\s+/),
);

const EXAMPLE_DOMAINS = new Set(["example.com", "example.net", "example.org"]);

const GMAIL_DOMAINS = new Set(["gmail.com", "googlemail.com"]);

const CONSUMER_MAIL_DOMAINS = new Set([
  ...GMAIL_DOMAINS,
  ..."outlook.com hotmail.com live.com msn.com yahoo.com ymail.com icloud.com me.com mac.com aol.com gmx.com gmx.net proton.me protonmail.com".split(
    " ",
  ),
]);

/** Names that nobody has at a public mail provider. */
const PLACEHOLDER_LOCAL_PARTS = new Set(
  "admin administrator asdf demo example fake guest mailer-daemon nobody no-reply noreply qwerty temp temporary test tester testing user xxx".split(
    " ",
  ),
);

/** The message to show under the field, or none when the address will do. */
export function resolveSignupEmailFieldError(email: string): string | null {
  if (email.trim() === "") {
    return "Enter your email address.";
  }
  const parts = parseEmailParts(email);
  if (!parts) {
    return "Enter a valid email address.";
  }
  const { local, domain } = parts;
  if (DISPOSABLE_EMAIL_DOMAINS.has(domain)) {
    return getUserErrorMessage("EMAIL_DISPOSABLE");
  }
  const isPlaceholder =
    CONSUMER_MAIL_DOMAINS.has(domain) && PLACEHOLDER_LOCAL_PARTS.has(normalizeLocalPart(local, domain));
  return EXAMPLE_DOMAINS.has(domain) || isPlaceholder ? getUserErrorMessage("EMAIL_NOT_DELIVERABLE") : null;
}

function parseEmailParts(email: string): { local: string; domain: string } | null {
  const [, local, domain] = /^([^\s@]+)@([^\s@.][^\s@]*)$/.exec(email.trim().toLowerCase()) ?? [];
  const firstDot = domain?.indexOf(".") ?? -1;
  return local && domain && firstDot > 0 && firstDot < domain.length - 1 ? { local, domain } : null;
}

function normalizeLocalPart(local: string, domain: string): string {
  const [name = ""] = local.split("+", 1);
  return GMAIL_DOMAINS.has(domain) ? name.replaceAll(".", "") : name;
}

export const passwordRuleChecks = (password: string) => [
  { id: "length", label: "8+ characters", met: password.length >= PASSWORD_MIN_LENGTH },
  { id: "numberOrSymbol", label: "A number or symbol", met: /[^A-Za-z]/.test(password) },
];

export const PASSWORD_RULES_MESSAGE = "Use 8 or more characters, with a number or symbol.";

export const resolvePasswordRulesError = (password: string): string | null =>
  passwordRuleChecks(password).every(({ met }) => met) ? null : PASSWORD_RULES_MESSAGE;
