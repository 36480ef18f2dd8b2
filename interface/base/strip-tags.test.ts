import { expect, it } from "vitest";
import { stripTags } from "./strip-tags";

it.each([
  ['<p class="a">One<br>two</p>', "/One/two/"],
  ["1 < 2", "1 < 2"],
  // This takes minutes if the search for a ">" runs to the end of the text for every "<".
  [`<b>${"<".repeat(500_000)}`, `/${"<".repeat(500_000)}`],
])("leaves the text of %.20s", (html, text) => {
  expect(stripTags(html, "/") === text).toBe(true);
});
