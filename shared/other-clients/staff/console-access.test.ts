/*
 * Pins down the default permissions of the roles and the handling of incomplete or unknown
 * permissions.
 */
import { expect, it } from "vitest";
import {
  buildRoleAccess,
  STAFF_CONSOLE_DEFAULT_ROLE_ACCESS,
  STAFF_CONSOLE_PERMISSION_KEYS,
  staffConsolePermissionMapSchema,
} from "./console-access";

// The numbers include the lower roles: moderator adds 8 to the 9 of support, and master_admin 12
// more.
it.each([
  ["support", 9],
  ["moderator", 17],
  ["master_admin", 29],
] as const)("gives the staff role %s its %i permissions", (role, expected) => {
  const allowed = Object.values(STAFF_CONSOLE_DEFAULT_ROLE_ACCESS[role]).filter(Boolean);
  expect(allowed).toHaveLength(expected);
});

it("lists every staff permission in order, without unknown ones", () => {
  const access = buildRoleAccess({ "users.delete": true, "nav.home": false });
  expect(Object.keys(access)).toEqual(STAFF_CONSOLE_PERMISSION_KEYS);
  // An unknown permission is dropped without an error.
  expect(staffConsolePermissionMapSchema.parse({ ...access, "nav.later": true })).toEqual(access);
  // A missing one fails and isn't read as false.
  const { "nav.home": _, ...incomplete } = access;
  expect(staffConsolePermissionMapSchema.safeParse(incomplete).success).toBe(false);
});
