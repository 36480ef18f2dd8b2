import { expect, it } from "vitest";
import { companyActivityListQuerySchema } from "./activity";

it.each([
  [undefined, undefined],
  ["   ", undefined],
  [" team_created, ,member_joined ", ["team_created", "member_joined"]],
  [",,", []],
])("reads the kinds of activity %j from an address as %j", (types, expected) => {
  expect(companyActivityListQuerySchema.parse({ types })).toEqual({ limit: 30, types: expected });
});

it("refuses a request for activity if one of its kinds is unknown", () => {
  expect(companyActivityListQuerySchema.safeParse({ types: "team_created,team_eaten" }).success).toBe(false);
});
