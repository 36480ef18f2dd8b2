import { expect, it } from "vitest";
import {
  buildFormattedInviteCodeFromSegments,
  extractInviteCodeFromPaste,
  formatInviteCode,
  type InviteMaxUsesInput,
  inviteUsesLabel,
  isValidInviteCode,
  parseInviteCodeSegments,
  parseInviteMaxUsesInput,
  sanitizeInviteCodeChar,
} from "./invite-codes";

it.each([
  ["a7k2 mp9x", "A7K2-MP9X", true],
  [" A7K2-MP9X\n", "A7K2-MP9X", true],
  ["a7k2", "A7K2", false],
  ["A7K2MP9O", "A7K2-MP9O", false],
  ["A7K2–MP9X", "A7K2-–MP9X", false],
  ["A7K2MP9XA", "A7K2-MP9XA", false],
])("formats the typed invite code %j as %s, valid: %s", (typed, shown, valid) => {
  expect(formatInviteCode(typed)).toBe(shown);
  expect(isValidInviteCode(typed)).toBe(valid);
});

it.each([
  ["a7k2-mp9x ", "A7K2MP9X"],
  ["Join us PART-TIME, or ring 090-2345-6789: A7K2-MP9X.", "A7K2MP9X"],
  ["join a7k2-mp9x", "JNA7K2MP"],
  ["A7K2–MP9X", "A7K2MP9X"],
  ["10 oil", ""],
])("takes the invite code from the pasted text %j: %j", (pasted, code) =>
  expect(extractInviteCodeFromPaste(pasted)).toBe(code),
);

it("moves the characters of an invite code together when a box is cleared", () => {
  const boxes = parseInviteCodeSegments("abc");
  expect(boxes).toEqual(["A", "B", "C", "", "", "", "", ""]);
  expect(buildFormattedInviteCodeFromSegments(boxes.with(1, ""))).toBe("AC");
});

it.each([
  ["k", "K"],
  ["o", null],
  ["1", null],
  ["ab", null],
  ["ß", null],
  ["", null],
])("accepts the character %j in an invite code as %j", (typed, char) =>
  expect(sanitizeInviteCodeChar(typed)).toBe(char),
);

it.each<[string, InviteMaxUsesInput]>([
  ["  ", { kind: "empty" }],
  [" 007 ", { kind: "valid", value: 7 }],
  ["100", { kind: "valid", value: 100 }],
  ["0", { kind: "invalid" }],
  ["101", { kind: "invalid" }],
  ["1.5", { kind: "invalid" }],
  ["-3", { kind: "invalid" }],
  ["1e1", { kind: "invalid" }],
])("reads the use limit %j of an invite code as %o", (typed, result) =>
  expect(parseInviteMaxUsesInput(typed)).toEqual(result),
);

it.each([
  [null, 3, null],
  [5, 7, "No uses left"],
  [10, 9, "1 use left"],
  [10, 0, "10 uses left"],
])(
  "shows how often an invite code with %s uses, of which %i are used, can still be used: %s",
  (maxUses, useCount, label) => expect(inviteUsesLabel(maxUses, useCount)).toBe(label),
);
