// @vitest-environment jsdom
import { expect, it } from "vitest";
import { routeSyncEvent } from "../../data/sync-event-routes";
import { installBridge } from "../../testing/bridge";
import { aProject } from "../../testing/projects";
import { listsOf, nextListAfterPatch, type ProjectListKey, projectLists } from "./list-cache";
import { readCachedProjects } from "./store";

const titles = (key: ProjectListKey) => projectLists.peek(key)?.map(({ title }) => title);

it("moves an answered project between the lists of its own scope, and of no other", async () => {
  const stored = [aProject("Garden"), aProject("Shed"), aProject("Tax", { status: "completed" })];
  installBridge({
    projects: {
      list: async ({ lifeContext, status }) => ({
        projects: stored.filter((one) => one.lifeContext === lifeContext && one.status === (status ?? one.status)),
      }),
    },
  });
  const scope = { lifeContext: "personal" } as const;
  const keys: ProjectListKey[] = [
    { scope },
    { scope, status: "active" },
    { scope, status: "completed" },
    { scope: { lifeContext: "business" } },
  ];
  await Promise.all(keys.map((key) => projectLists.load(key)));
  const shed = aProject("Shed", { status: "completed" });
  projectLists.commit((projects, key) => nextListAfterPatch(projects, shed, key), listsOf(shed));
  expect(keys.map(titles)).toEqual([["Garden", "Shed", "Tax"], ["Garden"], ["Shed", "Tax"], []]);
  expect(titles({ scope, status: "archived" })).toBeUndefined();
  expect(readCachedProjects("personal")).toHaveLength(3);
});

it("reads two teams' fresh lists anew when their events come together", async () => {
  let title = "Before";
  installBridge({ projects: { listByTeam: async (teamId) => ({ projects: [aProject(title, { teamId })] }) } });
  const keys = ["desk", "shop"].map((teamId): ProjectListKey => ({ scope: { teamId, lifeContext: "business" } }));
  const load = async () => (await Promise.all(keys.map((key) => projectLists.load(key)))).map(([one]) => one?.title);
  await load();
  title = "After";
  for (const { scope } of keys) {
    routeSyncEvent({ type: "projects.changed", teamId: scope.teamId ?? "", occurredAt: new Date().toISOString() });
  }
  await expect.poll(load).toEqual(["After", "After"]);
});
