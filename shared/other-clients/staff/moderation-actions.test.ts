/*
 * Checks which values pass as the picture of a staff member, at the exact length limit and for
 * each kind of address.
 */
import { expect, it } from "vitest";
import { isStaffAvatarUrl, STAFF_AVATAR_URL_MAX } from "./moderation-actions";

/**
 * Pads to an exact length, so 80,000 and 80,001 characters are tried. The capital letters show
 * that case doesn't matter.
 */
const picture = (length: number) => "DATA:image/svg+xml;base64,".padEnd(length, "A");

it.each([
  ["an uploaded picture", picture(STAFF_AVATAR_URL_MAX), true],
  ["a picture that is too long", picture(STAFF_AVATAR_URL_MAX + 1), false],
  ["other data", "data:text/html;base64,AAAA", false],
  ["a web address", "https://example.org/me.png", true],
  ["another scheme", "javascript:alert(1)", false],
  ["a path", "/me.png", false],
])("accepts %s as the picture of a staff member: %#", (_what, value, expected) => {
  expect(isStaffAvatarUrl(value)).toBe(expected);
});
