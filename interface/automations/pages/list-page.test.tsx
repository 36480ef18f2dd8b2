// @vitest-environment jsdom
import { cleanup, screen } from "@testing-library/react";
import { afterEach, it } from "vitest";
import { clearClientDataCaches } from "../../data/client-caches";
import { aRule } from "../../testing/automations";
import { aChannel } from "../../testing/channels";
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

it("names the team of a channel if another team has one of that name", async () => {
  const post = (channelId: string) =>
    aRule(channelId, { actions: [{ kind: "channel.post_message", config: { channelId, body: "Hi" } }] });
  const items = ["root-general", "Sales-general", "Sales-deals"].map(post);
  const named = (teamId: string, name: string) => aChannel(`${teamId}-${name}`, { teamId, name });
  serveCompany().open("/automations", {
    automations: { listRules: async () => ({ items, nextCursor: null }) },
    teams: {
      listChannels: async (teamId) => ({
        channels: [named(teamId, "general"), ...(teamId === "Sales" ? [named(teamId, "deals")] : [])],
      }),
    },
  });
  await screen.findByText("When a task is completed, then post “Hi” in #general (Sales).");
  screen.getByText("When a task is completed, then post “Hi” in #general (root).");
  screen.getByText("When a task is completed, then post “Hi” in #deals.");
});
