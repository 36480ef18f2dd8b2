import { expect, it } from "vitest";
import { resolveTeamGoneMessage } from "./team-gone";

it.each([
  ["TEAM_DELETED", { reason: "owner_account_deleted" }, "This team was deleted when the owner deleted their account."],
  ["TEAM_DELETED", { reason: "manual" }, "This team has been deleted."],
  ["TEAM_DELETED", "gone", "This team has been deleted."],
  ["TEAM_NOT_FOUND", { reason: "manual" }, null],
])("says why a team can't be opened any more for %s with %o: %s", (code, details, message) =>
  expect(resolveTeamGoneMessage(code, details)).toBe(message),
);
