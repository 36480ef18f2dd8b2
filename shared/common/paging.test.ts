import { expect, it } from "vitest";
import { z } from "zod";
import { limitQuerySchema, parseRepeatedAuditQueryValues, repeatedQueryList } from "./paging";

it.each([
  [undefined, undefined],
  [null, undefined],
  ["", undefined],
  [" , ,", undefined],
  [["", ""], undefined],
  ["a", ["a"]],
  [" a , b ,a", ["a", "b"]],
  [
    [" a ", "a,b", ""],
    ["a", "b"],
  ],
  [{ 1: "second", 0: "first" }, ["first", "second"]],
  [7, ["7"]],
  ["a,A", ["a", "A"]],
])("reads the list %j of an address as %j", (value, expected) => {
  expect(parseRepeatedAuditQueryValues(value)).toEqual(expected);
});

it("limits how many values a filter may have, without counting repeated ones", () => {
  const query = z.object({ ids: repeatedQueryList(z.string(), 2) });
  expect(query.parse({})).toEqual({});
  expect(query.parse({ ids: "a,b,a" })).toEqual({ ids: ["a", "b"] });
  expect(query.safeParse({ ids: "a,b,c" }).success).toBe(false);
});

it.each([
  [undefined, 20],
  [" 50 ", 50],
  [7, 7],
  ["", null],
  ["51", null],
  ["1.5", null],
  ["all", null],
])("reads the limit %j as %j", (value, expected) => {
  expect(limitQuerySchema(20, 50).safeParse(value).data ?? null).toBe(expected);
});
