import { msg } from "@shared/i18n/msg";

/** The link has expired or was never valid. */
const DEAD_LINK_CODES: readonly (string | null)[] = ["TOKEN_INVALID", "TOKEN_EXPIRED"];

export const isDeadEmailLink = (token: string, errorCode: string | null): boolean =>
  token === "" || DEAD_LINK_CODES.includes(errorCode);

const MESSAGES = {
  reset: {
    dead: msg("This reset link is invalid or has expired."),
    incomplete: msg("This reset link is incomplete. Open the full link from your email."),
  },
  verify: {
    dead: msg("This verification link is invalid or has expired."),
    incomplete: msg("This verification link is incomplete. Open the full link from your email."),
  },
};

export const resolveDeadLinkMessage = (token: string, kind: keyof typeof MESSAGES): string =>
  MESSAGES[kind][token ? "dead" : "incomplete"];
