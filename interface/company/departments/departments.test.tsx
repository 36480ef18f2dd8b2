// @vitest-environment jsdom
import { cleanup, fireEvent, screen, waitFor } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { clearClientDataCaches } from "../../data/client-caches";
import { serveCompany } from "../../testing/company";
import { pressWhenShown } from "../../testing/steps";
import { makeTask } from "../../testing/tasks";
import { aTeam } from "../../testing/teams";
import { EMPTY_COMPANY_WORK } from "../work/load";
import { departmentSummaryLine, summarizeDepartmentDetail } from "./detail-summary";
import { resolveAllowedPrivacies } from "./privacies";
import "../home/company-home-page";

afterEach(() => {
  cleanup();
  clearClientDataCaches();
});

const figureOf = (label: string) => screen.getByText(label).nextElementSibling?.textContent;

it("shows no figure and no empty state for what failed to load, and tries again when the alert is dismissed", async () => {
  const fail = () => Promise.reject({ code: "INTERNAL_ERROR" });
  const listSubtree = vi.fn<typeof window.teams.listSubtree>(fail);
  const { listRequests, open } = serveCompany();
  listRequests.mockImplementation(fail);
  open("", { teams: { listSubtree } });
  await waitFor(() => expect(["Open work", "Waiting on you"].map(figureOf)).toEqual(["—", "—"]));
  await screen.findByText("Try again");
  expect(screen.queryByText(/No departments yet|Nothing waiting on you/)).toBeNull();

  listSubtree.mockResolvedValue({ teams: [] });
  fireEvent.click(screen.getByLabelText("Dismiss"));
  await screen.findByText("No departments yet");
  await waitFor(() => expect(figureOf("Open work")).toBe("0"));
  expect(screen.queryByLabelText("Dismiss")).toBeNull();
});

it("shows nothing of the user's own company at the address of another", async () => {
  serveCompany().open("-of-others/departments");
  await screen.findByText("You are not a member of this company workspace.");
  expect(screen.queryByText("New department")).toBeNull();
});

it("offers a second team above a department's first, and names it by its level", async () => {
  const department = aTeam("Sales", { kind: "department", parentTeamId: "root" });
  const listSubtree = async () => ({ teams: [department, aTeam("docks", { parentTeamId: "Sales" })] });
  const get = async (id: string) => (id === "Sales" ? department : aTeam(id));
  serveCompany().open("/departments/Sales", { teams: { listSubtree, get } });
  await pressWhenShown("New team");
  await screen.findByRole("dialog", { name: "Create team" });
});

it("counts a grandchild team for the child above it, and the department's own tasks only in its total", () => {
  const departments = [aTeam("operations"), aTeam("sales")];
  const below = [
    aTeam("night", { parentTeamId: "fleet" }),
    aTeam("fleet", { parentTeamId: "operations" }),
    aTeam("docks", { parentTeamId: "operations" }),
  ];
  const tasks = ["operations", "night", "fleet", "sales"].map((teamId) => makeTask({ teamId }));
  const work = { ...EMPTY_COMPANY_WORK, teams: [...departments, ...below], tasks };
  const summary = summarizeDepartmentDetail("operations", departments, work);
  expect(summary.teams.map(({ id, openTasks }) => `${id} ${openTasks}`)).toEqual(["docks 0", "fleet 2"]);
  expect(departmentSummaryLine(1, summary)).toBe("1 person · 2 teams · 3 open tasks");
});

it.each([
  ["org_admin", "public private hidden"],
  ["org_manager", "public private"],
  [null, "public"],
] as const)("lets an %s make a department that is %s", (role, privacies) => {
  const policy = { whoCanCreatePrivateSpaces: "managers_and_admins", whoCanCreateHiddenSpaces: "org_admins" } as const;
  expect(resolveAllowedPrivacies(policy, role).join(" ")).toBe(privacies);
});
