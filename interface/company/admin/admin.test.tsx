// @vitest-environment jsdom
import { noPermissions, type OrgPolicy } from "@shared/company/organisation";
import { act, cleanup, fireEvent, screen, waitFor } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { clearClientDataCaches } from "../../data/client-caches";
import { maja } from "../../testing/bridge";
import { serveCompany } from "../../testing/company";
import { heldAnswer } from "../../testing/steps";
import { aMember, aTeam } from "../../testing/teams";
import "./admin-page";

afterEach(() => {
  cleanup();
  clearClientDataCaches();
});

const POLICY: OrgPolicy = {
  rootTeamId: "root",
  whoCanCreateDepartments: "org_admins",
  whoCanCreatePrivateSpaces: "org_admins",
  whoCanCreateHiddenSpaces: "org_admins",
  whoCanPublishStandardTemplates: "org_admins",
  defaultNewTeamPrivacy: "private",
  newProjectsRequireStandardTemplate: false,
  createdAt: "2026-01-01T00:00:00Z",
  updatedAt: "2026-01-01T00:00:00Z",
};

it("takes back only the refused change of the policy, and keeps its alert when a later one succeeds", async () => {
  let stored = POLICY;
  const answers: ReturnType<typeof heldAnswer<OrgPolicy>>[] = [];
  const updatePolicy = vi.fn<typeof window.org.updatePolicy>(() => {
    const answer = heldAnswer<OrgPolicy>();
    answers.push(answer);
    return answer.promise;
  });
  serveCompany().open("/admin/permissions", { org: { getPolicy: async () => stored, updatePolicy } });
  const hidden = await screen.findByLabelText("Create hidden spaces");
  const required = screen.getByLabelText("New projects start from a standard template");
  fireEvent.click(hidden);
  fireEvent.click(await screen.findByText("Everyone"));
  fireEvent.click(required);
  const shown = () => [hidden.textContent, required.getAttribute("aria-checked")];
  await waitFor(() => expect(answers).toHaveLength(2));
  expect(updatePolicy.mock.calls[0]).toEqual(["root", { whoCanCreateHiddenSpaces: "everyone" }]);
  expect(shown()).toEqual(["Everyone", "true"]);

  await act(async () => answers[0]?.reject({ code: "ORG_PERMISSION_DENIED" }));
  expect(shown()).toEqual(["Admins only", "true"]);
  stored = { ...POLICY, newProjectsRequireStandardTemplate: true, updatedAt: "2026-01-02T00:00:00Z" };
  await act(async () => answers[1]?.resolve(stored));
  await screen.findByText("Policy updated");
  await waitFor(() => expect(shown()).toEqual(["Admins only", "true"]));
  expect(document.querySelector(".company-admin .ui-alert")).not.toBeNull();
});

it.each([
  ["members", "listMemberships", "No members yet"],
  ["permissions", "getPolicy", "No company policy yet"],
])("doesn't pass a failed load of the %s off as none", async (tab, request, emptyTitle) => {
  serveCompany().open(`/admin/${tab}`, { org: { [request]: () => Promise.reject({ code: "INTERNAL_ERROR" }) } });
  await screen.findByLabelText("Dismiss");
  await waitFor(() => expect(document.querySelector('.company-admin [data-loading="false"]')).not.toBeNull());
  expect(screen.queryByText(emptyTitle)).toBeNull();
});

it("says which of two people with the same name is removed", async () => {
  const members = ["anna.s", "anna.b"].map((username) =>
    aMember(username, { user: { id: username, username, displayName: "Anna Schmidt", avatarUrl: null } }),
  );
  const dates = { createdAt: POLICY.createdAt, updatedAt: POLICY.updatedAt };
  const memberships = members.map(({ userId }) => ({
    ...{ id: userId, rootTeamId: "root", userId, managerUserId: null, departmentIds: [], ...dates },
    orgRole: "org_member" as const,
  }));
  serveCompany().open("/admin/members", {
    teams: { listMembers: async () => ({ members }) },
    org: { listMemberships: async () => ({ memberships }) },
  });
  fireEvent.click(await screen.findByLabelText("Actions for Anna Schmidt (@anna.b)"));
  fireEvent.click(await screen.findByText("Remove member"));
  await screen.findByText("Anna Schmidt (@anna.b) will lose access to every workspace in the company.");
});

it("names members by their memberships when the list of members can't be loaded", async () => {
  const user = { id: "01a2b7c4-priya", username: "priya", avatarUrl: null };
  const dates = { createdAt: POLICY.createdAt, updatedAt: POLICY.updatedAt };
  const membership = { id: "1", rootTeamId: "root", userId: user.id, user, managerUserId: null, departmentIds: [] };
  serveCompany().open("/admin/members", {
    teams: { listMembers: () => Promise.reject({ code: "INTERNAL_ERROR" }) },
    org: { listMemberships: async () => ({ memberships: [{ ...membership, ...dates, orgRole: "org_member" }] }) },
  });
  await screen.findByText("priya");
  fireEvent.change(screen.getByLabelText("Search members"), { target: { value: "pri" } });
  fireEvent.click(await screen.findByLabelText("Actions for priya"));
  fireEvent.click(await screen.findByText("Remove member"));
  await screen.findByText("priya will lose access to every workspace in the company.");
});

it("shows a member the lock once the rights are known, and no panel", async () => {
  const rights = heldAnswer<Awaited<ReturnType<typeof window.org.getResolvedPermissions>>>();
  serveCompany().open("/admin/members", {
    teams: { list: async () => ({ teams: [aTeam("root", { workspaceKind: "company", callerRole: "member" })] }) },
    org: { getResolvedPermissions: () => rights.promise },
  });
  await screen.findByText("Teams and Departments");
  expect(screen.queryByText("Only admins can open company settings")).toBeNull();
  rights.resolve({ rootTeamId: "root", orgRole: "org_member", permissions: noPermissions() });
  await screen.findByText("Only admins can open company settings");
  expect(screen.queryByLabelText("Search members")).toBeNull();
});

it("lets a company's admin invite members, whatever their role in the root team", async () => {
  const permissions = { ...noPermissions(), manageWorkspace: true, inviteMembers: true };
  serveCompany().open("/admin/members", {
    teams: {
      list: async () => ({ teams: [aTeam("root", { workspaceKind: "company", callerRole: "member" })] }),
      listMembers: async () => ({ members: [aMember(maja.id)] }),
      listInvitations: async () => ({ invitations: [] }),
    },
    org: { getResolvedPermissions: async () => ({ rootTeamId: "root", orgRole: "org_admin", permissions }) },
  });
  fireEvent.click(await screen.findByText("Invite people"));
  expect((await screen.findByLabelText("Invite role")).textContent).toBe("Member");
});
