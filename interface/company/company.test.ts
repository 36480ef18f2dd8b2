// @vitest-environment jsdom
import { DEFAULT_ORG_PERMISSION_SETS, type OrgRole } from "@shared/company/organisation";
import { expect, it } from "vitest";
import { installBridge } from "../testing/bridge";
import { aTeam } from "../testing/teams";
import { resolveActiveCompanyRootId } from "./context";
import { resolveOrgPermissionsForUx } from "./permissions";
import { fetchCompanySummary } from "./summary";

it.each([
  ["b", "c", "b"],
  ["left", "c", "c"],
  [null, "left", "a"],
])("with %s in the address and %s preferred, %s is the active company", (route, preferred, active) => {
  expect(resolveActiveCompanyRootId([{ id: "a" }, { id: "b" }, { id: "c" }], route, preferred)).toBe(active);
});

it("lists the departments right under the company, whatever else is refused", async () => {
  const refuse = (code: string) => () => Promise.reject({ code });
  const sales = aTeam("sales", { kind: "department", parentTeamId: "root" });
  const others = [
    aTeam("north", { kind: "department", parentTeamId: "sales" }),
    aTeam("choir", { parentTeamId: "root" }),
  ];
  installBridge({
    org: {
      listMemberships: refuse("FORBIDDEN"),
      getPolicy: refuse("INSUFFICIENT_PERMISSIONS"),
      listActivity: refuse("GUEST_ACCESS_DENIED"),
    },
    teams: { listSubtree: async () => ({ teams: [sales, ...others] }) },
  });
  expect(await fetchCompanySummary("root")).toEqual({
    departments: [sales],
    memberships: [],
    policy: null,
    activity: null,
    unread: new Map(),
  });
});

it("keeps the part of a company's data whose reload fails, and reports one that was never loaded", async () => {
  const failure = { code: "INTERNAL_ERROR" };
  const fail = () => Promise.reject(failure);
  const activity = { items: [], nextCursor: "next" };
  const serve = (listActivity: () => Promise<typeof activity>) =>
    installBridge({
      org: { listMemberships: async () => ({ memberships: [] }), getPolicy: fail, listActivity },
      teams: { listSubtree: async () => ({ teams: [] }) },
    });
  serve(async () => activity);
  const first = await fetchCompanySummary("other");
  serve(fail);
  const second = await fetchCompanySummary("other", first);
  expect(second.activity).toBe(activity);
  expect([...second.unread]).toEqual([["policy", failure]]);
});

it.each([
  [false, "owner", false, "org_guest"],
  [true, "admin", false, "org_admin"],
  [true, "manager", false, "org_guest"],
  [true, "owner", true, "org_guest"],
] as const)(
  "loaded: %s, a team's %s, managing already: %s, may do what an %s may",
  (hasLoaded, teamCallerRole, manageWorkspace, like: OrgRole) => {
    const granted = { ...DEFAULT_ORG_PERMISSION_SETS.org_guest, manageWorkspace };
    const { createDepartments } = resolveOrgPermissionsForUx(granted, { hasLoaded, teamCallerRole });
    expect(createDepartments).toBe(DEFAULT_ORG_PERMISSION_SETS[like].createDepartments);
  },
);
