/*
 * Checks how a staff member's link is accepted or refused, whether it belongs to this service, and
 * what is read from a token. The helpers build a valid link and a token without a real signature,
 * which is enough because the decoder doesn't check it.
 */
import { expect, it } from "vitest";
import { isJwtExpired, parseImpersonationClaimsFromJwt } from "./access-token";
import { isSameApiBaseUrl, parseStaffImpersonationDeepLink } from "./impersonation";

const ID = "11111111-1111-1111-1111-111111111111";
/**
 * The parser compares the expiry with the real clock, so it lies far in the future.
 */
const query = {
  exchangeCode: "once",
  sessionId: ID,
  expiresAt: "2999-01-01T00:00:00+02:00",
  apiBaseUrl: "https://api.harbour.com/api/v1",
  targetUserId: ID,
  targetUsername: "maja",
  actorUserId: ID,
};
/**
 * `change` is spread last, so it replaces valid values. `URLSearchParams` escapes the plus sign in
 * "+02:00", which would otherwise be read as a space.
 */
const link = (change: Record<string, string> = {}, path = "staff/impersonate") =>
  `tarnivex://${path}?${new URLSearchParams({ ...query, ...change })}`;

it("reads a staff member's link to a user's account, without unknown parameters", () =>
  expect(parseStaffImpersonationDeepLink(link({ theme: "dark" }))).toEqual({ ok: true, link: query }));

// The link with the session "7" has also expired, but the fields are checked before the expiry, so
// the reason is "missing_params".
it.each([
  ["staff", "invalid_url"],
  [link({}, "app/home"), "wrong_path"],
  [link().replace("tarnivex:", "https:"), "wrong_path"],
  [link({ sessionId: "7", expiresAt: "2001-01-01T00:00:00Z" }), "missing_params"],
  [link({ expiresAt: "2001-01-01T00:00:00Z" }), "expired"],
])("refuses %s as a link to a user's account: %s", (address, reason) =>
  expect(parseStaffImpersonationDeepLink(address)).toEqual({ ok: false, reason }),
);

// Parsing lowercases the host and drops port 443, the default of https. A different protocol or
// path still counts as another service.
it.each([
  ["https://API.harbour.com:443/api/v1/", true],
  ["https://api.harbour.com/api/v2", false],
  ["http://api.harbour.com/api/v1", false],
])("sees whether an impersonation link is for this service: %s, %s", (address, same) =>
  expect(isSameApiBaseUrl(query.apiBaseUrl, address)).toBe(same),
);

const token = (payload: unknown) => `x.${Buffer.from(JSON.stringify(payload)).toString("base64url")}.x`;
/**
 * "Å" takes two bytes in UTF-8, and " ??" is encoded as "ID8_", so these claims test both the text
 * decoding and the replacement of underscores.
 */
const claims = { imp: true, act: "a", sub: "Åsa ??>", sid: "s" };

// An invalid `exp` is only left out, whereas a wrong or missing value in another claim refuses the
// whole token.
it.each([
  ["with an end", token({ ...claims, exp: 100, more: 1 }), { ...claims, exp: 100 }],
  ["with an end in words", token({ ...claims, exp: "100" }), claims],
  ["that only says so", token({ ...claims, imp: "true" }), null],
  ["without a session", token({ ...claims, sid: undefined }), null],
  ["that holds a list", token([claims]), null],
  ["of one part", "x", null],
  ["of noise", "x.%%.x", null],
])("reads the claims of a staff member's token for a user's account %s", (_case, jwt, expected) =>
  expect(parseImpersonationClaimsFromJwt(jwt)).toEqual(expected),
);

it("reads when a token expires, and that a token without an expiry never does", () => {
  // `exp` is in seconds and the clock in milliseconds: 100 * 1000 <= 100000, so the token has
  // expired at that very moment. With 101, it has a second left.
  expect(isJwtExpired(token({ exp: 100 }), 100_000)).toBe(true);
  expect(isJwtExpired(token({ exp: 101 }), 100_000)).toBe(false);
  expect(isJwtExpired(token({}), 100_000)).toBe(false);
});
