import { expect, it } from "vitest";
import { isAllowedOAuthAuthorizationUrl, isOAuthNativeRedirectUri } from "./oauth-urls";

it.each([
  ["https://accounts.google.com/o/oauth2/v2/auth?client_id=1", true],
  ["http://accounts.google.com/o/oauth2/v2/auth", false],
  ["https://accounts.google.com.example.org/o/oauth2/v2/auth", false],
  ["https://a.accounts.google.com/o/oauth2/v2/auth", false],
  ["https://accounts.google.com@example.org/o/oauth2/v2/auth", false],
  ["https://login.microsoftonline.com/any-tenant/oauth2/v2.0/authorize", true],
  ["https://login.microsoftonline.com/any-tenant/oauth2/authorize", false],
  ["https://appleid.apple.com/auth/authorize", true],
  ["https://appleid.apple.com/auth/authorize/", false],
  ["/o/oauth2/", false],
])("tells whether the page %s may be opened for a sign-in: %s", (url, expected) => {
  expect(isAllowedOAuthAuthorizationUrl(url)).toBe(expected);
});

it.each([
  ["tarnivex://auth/callback", true],
  ["mailto:a@example.org", true],
  ["HTTPS://api.example.org/auth/callback", false],
  ["http://127.0.0.1:49152/", false],
  ["/auth/callback", false],
])("takes %s for an app's own address: %s", (url, expected) => {
  expect(isOAuthNativeRedirectUri(url)).toBe(expected);
});
