import { expect, it } from "vitest";
import { parseOAuthConsentLinkUrl, parseSlackAccountLinkUrl } from "./secret-links";

const SECRET = "0123456789abcdef";

it.each([
  [`tarnivex://oauth/authorize?request=${SECRET}`, SECRET],
  [`tarnivex://oauth/authorize?request=${SECRET}#top`, null],
  [`tarnivex://oauth/authorize?request=${SECRET}&team=1`, null],
  [`tarnivex://oauth/authorize?request=${SECRET}&request=${SECRET}`, null],
  [`tarnivex://oauth/authorize/?request=${SECRET}`, null],
  [`tarnivex://oauth:1/authorize?request=${SECRET}`, null],
  [`tarnivex://me@oauth/authorize?request=${SECRET}`, null],
  [`https://oauth/authorize?request=${SECRET}`, null],
  ["tarnivex://oauth/authorize?request=../../users/me/0123", null],
])("the link %s asks for consent to the request %s", (address, requestId) =>
  expect(parseOAuthConsentLinkUrl(address)).toBe(requestId),
);

it.each([
  [`tarnivex://integrations/slack/link?token=${SECRET}#top`, SECRET],
  [`tarnivex://integrations/slack/link?token=${SECRET.slice(1)}`, null],
  [`tarnivex://integrations/slack/link?code=${SECRET}`, null],
  [`tarnivex://integrations/slack/callback?token=${SECRET}`, null],
])("the link %s connects a Slack user with the token %s", (address, token) =>
  expect(parseSlackAccountLinkUrl(address)).toBe(token),
);
