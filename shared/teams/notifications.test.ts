import { expect, it } from "vitest";
import {
  dismissNotificationsBulkRequestSchema,
  listNotificationsQuerySchema,
  unreadCountQuerySchema,
} from "./notifications";

const ID = "11111111-1111-1111-1111-111111111111";
const EXACTLY_ONE = ["ids: Provide exactly one of ids or scope", "scope: Provide exactly one of ids or scope"];

const complaints = (request: object) =>
  dismissNotificationsBulkRequestSchema
    .safeParse(request)
    .error?.issues.map((issue) => (issue.code === "custom" ? `${issue.path}: ${issue.message}` : issue.code)) ?? [];

it.each([
  [{ ids: [ID] }, []],
  [{ scope: "team" }, []],
  [{}, EXACTLY_ONE],
  [{ ids: [ID], scope: "all" }, EXACTLY_ONE],
  [{ ids: [ID, ID], scope: "all" }, [...EXACTLY_ONE, "ids: ids must be unique"]],
  [{ ids: [] }, ["too_small"]],
  [{ ids: [], scope: "all" }, ["too_small", ...EXACTLY_ONE]],
])("dismisses either named notifications or a whole scope: %j", (request, expected) => {
  expect(complaints(request)).toEqual(expected);
});

it("accepts a request for notifications without parameters", () => {
  expect(unreadCountQuerySchema.parse(undefined)).toEqual({ scope: "all" });
  expect(listNotificationsQuerySchema.parse({ unreadOnly: "1" })).toEqual({ limit: 20, unreadOnly: true });
});
