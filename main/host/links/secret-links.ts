import { slackLinkCompleteRequestSchema } from "@shared/productivity/task-links";
import { z } from "zod";
import { consentRequests, slackAccountTokens } from "./deliveries";

const LINK_MAX_LENGTH = 1024;

interface SecretLink {
  /** The link's host and path. */
  target: string;
  /** The name of its only query parameter. */
  name: string;
  secret: z.ZodType<string>;
}

function readSecret(address: string, { target, name, secret }: SecretLink): string | null {
  if (address.length > LINK_MAX_LENGTH || !URL.canParse(address)) {
    return null;
  }
  const { protocol, host, pathname, username, password, searchParams } = new URL(address);
  if (protocol !== "tarnivex:" || host + pathname !== target || username || password || searchParams.size !== 1) {
    return null;
  }
  return secret.safeParse(searchParams.get(name)).data ?? null;
}

/** Never log this id: whoever has it can answer the request. */
export const parseOAuthConsentLinkUrl = (address: string): string | null =>
  address.includes("#")
    ? null
    : readSecret(address, {
        target: "oauth/authorize",
        name: "request",
        secret: z.string().regex(/^[\w-]{16,200}$/),
      });

export const parseSlackAccountLinkUrl = (address: string): string | null =>
  readSecret(address, {
    target: "integrations/slack/link",
    name: "token",
    secret: slackLinkCompleteRequestSchema.shape.token,
  });

/** Returns true for every valid link, even if delivering it fails. */
const delivering =
  (parse: (address: string) => string | null, slot: { deliver(value: string): void }, report: (why: unknown) => void) =>
  (address: string): boolean => {
    const secret = parse(address);
    if (secret === null) {
      return false;
    }
    try {
      slot.deliver(secret);
    } catch (failure) {
      report(failure);
    }
    return true;
  };

export const deliverOAuthConsentLinkUrl = delivering(parseOAuthConsentLinkUrl, consentRequests, () =>
  console.warn("[oauth-consent] Could not open the connection request."),
);
export const deliverSlackAccountLinkUrl = delivering(parseSlackAccountLinkUrl, slackAccountTokens, (failure) =>
  console.warn("[slack-link] Could not open Slack link:", failure),
);
