/*
 * Checks how a search request is read and which results are accepted.
 */
import { expect, it } from "vitest";
import { globalSearchQuerySchema, globalSearchResultSchema } from "./global-search";

const ID = "11111111-1111-1111-1111-111111111111";

// Kinds sent as text are split but not checked, so "task,shoe" passes here, while a list with
// "shoe" is refused in the next test.
it.each([
  [undefined, undefined],
  ["task", ["task"]],
  ["task, note", ["task", "note"]],
  ["task,shoe", ["task", "shoe"]],
  [
    ["task", "note"],
    ["task", "note"],
  ],
])("reads the kinds of a search request from %o as %o", (types, kinds) => {
  expect(globalSearchQuerySchema.parse({ q: "a", types })).toEqual({ q: "a", limit: 25, types: kinds });
});

// Each row spoils one field of a valid request, so only that field can cause the refusal.
it.each([{ types: ["shoe"] }, { limit: 0 }, { limit: "51" }, { q: "" }])("refuses the search request %o", (query) => {
  expect(globalSearchQuerySchema.safeParse({ q: "a", ...query }).success).toBe(false);
});

// The row is spread last, so "Hi" replaces the null snippet.
it.each([
  [{ type: "task", id: ID }, true],
  [{ type: "goal", goalId: ID }, false],
  [{ type: "goal", goalId: ID, teamId: null }, true],
  [{ type: "person", id: ID, username: "ada" }, true],
  [{ type: "person", id: ID, username: "ada", snippet: "Hi" }, false],
  [{ type: "shoe", id: ID }, false],
])("accepts the search result %o: %s", (hit, readable) => {
  expect(globalSearchResultSchema.safeParse({ title: "A", snippet: null, ...hit }).success).toBe(readable);
});
