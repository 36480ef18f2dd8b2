import { expect, it } from "vitest";
import { duplicateTitle } from "./duplicate-title";

it.each([
  ["a short title", "Run", "Run"],
  ["a title of the greatest length", "a".repeat(200), "a".repeat(193)],
  ["a title with an emoji at the cut", `${"a".repeat(192)}🎉`, "a".repeat(192)],
])("names the copy of %s", (_, title, kept) => expect(duplicateTitle(title)).toBe(`${kept} (copy)`));
