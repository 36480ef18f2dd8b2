import { expect, it } from "vitest";
import { readAllPages } from "./read-all-pages";

const page = (ids: string, nextCursor: string | null) => ({ items: Array.from(ids, (id) => ({ id })), nextCursor });

it.each([
  ["reads on, also after a page without new items", [page("ab", "b"), page("b", "c"), page("cd", null)], "abcd"],
  ["ends if the service doesn't know the cursor", Array.from("123", () => page("ab", "b")), "ab"],
])("%s", async (_, pages, expected) => {
  const found = await readAllPages(async () => pages.shift() ?? expect.unreachable("Asks on"));
  expect(found.map(({ id }) => id).join("")).toBe(expected);
});
