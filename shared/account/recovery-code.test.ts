import { expect, it } from "vitest";
import { formatRecoveryCode } from "./recovery-code";

it.each([
  ["ab cd-ef gh ij", "ABCD-EFGH"],
  ["abcde", "ABCD-E"],
  ["abcd", "ABCD"],
])("formats the recovery code %j as %j", (text, shown) => expect(formatRecoveryCode(text)).toBe(shown));
