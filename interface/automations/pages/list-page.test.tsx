// @vitest-environment jsdom
import { cleanup, screen } from "@testing-library/react";
import { afterEach, it } from "vitest";
import { clearClientDataCaches } from "../../data/client-caches";
import { aRule } from "../../testing/automations";
import { serveCompany } from "../../testing/company";
import "./list-page";

afterEach(() => {
  cleanup();
  clearClientDataCaches();
});

const RULE = aRule("rule", { actions: [{ kind: "task.move_to_project", config: { projectId: "unlisted" } }] });

it.each([
  ["it is in none of the company's teams", async () => ({ projects: [] }), "Removed project"],
  ["it may be in a team that the user isn't in", () => Promise.reject({ code: "FORBIDDEN" }), "…"],
])("names a project that isn't listed, when %s", async (_, listSales, name) => {
  serveCompany().open("/automations", {
    automations: { listRules: async () => ({ items: [RULE], nextCursor: null }) },
    projects: { listByTeam: (teamId) => (teamId === "Sales" ? listSales() : Promise.resolve({ projects: [] })) },
  });
  await screen.findByText(`When a task is completed, then move it to ${name}.`);
});
