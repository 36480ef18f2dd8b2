import { expect, it } from "vitest";
import { canApproveOAuthRequest, getDefaultOAuthTeamSelection, type OAuthRequestTeam } from "./outside-apps";
import { getZapierEventLabel } from "./zapier";

const teams = (eligible: number): OAuthRequestTeam[] => [
  { id: "no", name: "No", eligible: false, ineligibleReason: "insufficient_role" },
  ...Array.from({ length: eligible }, (_, at) => ({
    id: `${at}`,
    name: `Team ${at}`,
    eligible: true,
    ineligibleReason: null,
  })),
];
const ids = (count: number) => Array.from({ length: count }, (_, at) => `${at}`);

it.each([
  [0, []],
  [1, ["0"]],
  [2, []],
])("preselects the team for an outside app only if there is just one: %i teams", (eligible, chosen) => {
  expect(getDefaultOAuthTeamSelection(teams(eligible))).toEqual(chosen);
});

it.each([
  [[], false],
  [ids(20), true],
  [ids(21), false],
  [["0", "no"], false],
  [["0", "unknown"], false],
])("tells whether access to the teams %j can be approved for an outside app", (selected, allowed) => {
  expect(canApproveOAuthRequest(teams(30), selected)).toBe(allowed);
});

it.each([
  ["member.joined", "New team member"],
  ["constructor", "constructor"],
])("names the event %s of a Zap", (event, label) => expect(getZapierEventLabel(event)).toBe(label));
