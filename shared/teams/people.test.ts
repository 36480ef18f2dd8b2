import { expect, it } from "vitest";
import { resolveUserInitials } from "./people";

it.each([
  ["Ada King Lovelace", "AL"],
  ["  ada  lovelace ", "AL"],
  ["ada", "AD"],
  ["a", "A"],
  ["𠮷野 太郎", "𠮷太"],
  [null, "US"],
  ["  ", "US"],
])("shows the person %j with the initials %s", (name, initials) =>
  expect(resolveUserInitials(name, "user")).toBe(initials),
);
