// @vitest-environment jsdom
import { expect, it, vi } from "vitest";
import { holdRequests, settle } from "../../testing/slow-network";
import { renderWithTasks } from "../../testing/task-store";
import { testId } from "../../testing/tasks";

const stamps = {
  lifeContext: "personal",
  createdAt: "2026-01-01T09:00:00Z",
  updatedAt: "2026-01-01T09:00:00Z",
} as const;

it("keeps a new category when a list from before it comes late", async () => {
  type Api = typeof window.tasks;
  const home = { id: testId(1), name: "Home", color: "#0d9488", ...stamps };
  const listCategories = vi.fn<Api["listCategories"]>(async () => ({ categories: [home] }));
  const createCategory: Api["createCategory"] = async (data) => ({ ...stamps, ...data, id: testId(2) });
  const { store } = await renderWithTasks(null, { bridge: { tasks: { listCategories, createCategory } } });
  const read = holdRequests(listCategories);

  await settle(() => void store().categoryActions.refresh());
  await settle(() => void store().categoryActions.create({ name: "Garden", color: "#0d9488" }));
  await read(0).answer();
  expect(store().categories.map(({ name }) => name)).toEqual(["Home", "Garden"]);
});
