import { expect, it } from "vitest";
import { getCompanyRootId, isCompanyWorkspace } from "./workspace";

it.each([
  [{ id: "a", parentTeamId: null, workspaceKind: "company" }, true, "a"],
  [{ id: "a", parentTeamId: null }, false, null],
  [{ id: "a", parentTeamId: "b", rootTeamId: "c", workspaceKind: "company" }, false, "c"],
] as const)(
  "tells whether the team %o is a company: %s, and which one it belongs to: %s",
  (team, isCompany, rootId) => {
    expect(isCompanyWorkspace(team)).toBe(isCompany);
    expect(getCompanyRootId(team)).toBe(rootId);
  },
);
