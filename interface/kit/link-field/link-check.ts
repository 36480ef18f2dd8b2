import { withHttpsScheme } from "@shared/integrations/meetings";

/** What can be told about a pasted link without asking the service. */
export interface LinkCheck {
  status: "limit" | "empty" | "invalid" | "duplicate" | "ok";
  /** What is sent. */
  url: string | null;
  message: string | null;
  canSubmit: boolean;
}

interface LinkRules<Link> {
  atLimit: boolean;
  /** Is given the text with its scheme completed. */
  parse: (address: string) => Link | null;
  isDuplicate: (link: Link) => boolean;
  messages: { limit: string; invalid: string; duplicate: string; ok: (link: Link) => string };
}

/** The limit comes before the text: nothing that is typed could be added. */
export function checkLinkInput<Link extends { url: string }>(value: string, rules: LinkRules<Link>): LinkCheck {
  const { atLimit, parse, isDuplicate, messages } = rules;
  if (atLimit) {
    return { status: "limit", url: null, message: messages.limit, canSubmit: false };
  }
  if (value.trim() === "") {
    return { status: "empty", url: null, message: null, canSubmit: false };
  }
  const link = parse(withHttpsScheme(value));
  if (!link) {
    return { status: "invalid", url: null, message: messages.invalid, canSubmit: false };
  }
  return isDuplicate(link)
    ? { status: "duplicate", url: link.url, message: messages.duplicate, canSubmit: false }
    : { status: "ok", url: link.url, message: messages.ok(link), canSubmit: true };
}
