// @vitest-environment jsdom
import type { FigmaSavedSource } from "@shared/integrations/figma";
import { expect, it } from "vitest";
import { figmaPickerGroups, resolveFigmaPickerState } from "./picker-state";

/**
 * Both accounts in the table below get this same source, so only the group label tells whose it
 * is.
 */
const sources: FigmaSavedSource[] = [
  { kind: "team", id: "s1", name: "Harbour Cycles", figmaTeamId: "1", savedAt: "2026-01-05T08:00:00.000Z" },
];

// The columns are the health of the user's account, that of the team's, and the expected text. In
// the second column null stands for no team at all, and undefined for a team without a connection.
it.each([
  [undefined, null, "not-connected"],
  [undefined, undefined, "not-connected"],
  ["reauth_required", null, "reauth"],
  [undefined, "reauth_required", "reauth"],
  ["active", null, "Yours"],
  ["reauth_required", "active", "Team"],
  ["active", undefined, "Yours, Team"],
] as const)("with the own account %s and the team's %s the picker shows %s", (health, teamHealth, shown) => {
  const team = teamHealth === null ? null : { id: "t1", health: teamHealth, sources };
  const state = resolveFigmaPickerState({ health, sources }, team);
  // Is false unless the state is ready, and then the kind is compared instead of the labels.
  const groups = state.kind === "ready" && figmaPickerGroups(state.sources).map(({ label }) => label);
  expect(groups ? groups.join(", ") : state.kind).toBe(shown);
});

it("has nothing to browse without a saved source", () =>
  expect(resolveFigmaPickerState({ health: "active", sources: [] }, null).kind).toBe("no-sources"));
