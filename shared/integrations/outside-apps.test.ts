import { expect, it } from "vitest";
import { canApproveOAuthRequest, getDefaultOAuthTeamSelection, type OAuthRequestTeam } from "./outside-apps";
import { formatZapierSummary, getZapierEventLabel } from "./zapier";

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
])("chooses among %i eligible teams", (eligible, chosen) => {
  expect(getDefaultOAuthTeamSelection(teams(eligible))).toEqual(chosen);
});

it.each([
  [[], false],
  [ids(20), true],
  [ids(21), false],
  [["0", "no"], false],
  [["0", "unknown"], false],
])("lets the teams %j be approved or not", (selected, allowed) => {
  expect(canApproveOAuthRequest(teams(30), selected)).toBe(allowed);
});

it("words a team's Zaps", () => {
  expect(formatZapierSummary(0, 0)).toBe("Not connected");
  expect(formatZapierSummary(1, 1)).toBe("1 connected app · 1 Zap");
  expect(formatZapierSummary(0, 3)).toBe("0 connected apps · 3 Zaps");
  expect(getZapierEventLabel("constructor")).toBe("constructor");
});
