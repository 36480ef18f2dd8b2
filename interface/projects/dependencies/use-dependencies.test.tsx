// @vitest-environment jsdom
import { act, waitFor } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import { aProject } from "../../testing/projects";
import { renderWithTasks } from "../../testing/task-store";
import { makeTask } from "../../testing/tasks";
import { useProjectDependencies } from "./use-dependencies";

const project = aProject("docks");

function Links() {
  useProjectDependencies(project, true);
  return null;
}

it("doesn't load the links again when one of many tasks is completed", async () => {
  const [first, ...others] = Array.from({ length: 60 }, () => makeTask());
  const listDependencies = vi.fn(async () => ({ dependencies: [] }));
  const tasks = first ? [first, ...others] : [];
  const { store } = await renderWithTasks(<Links />, { tasks, bridge: { tasks: { listDependencies } } });
  await waitFor(() => expect(listDependencies).toHaveBeenCalledTimes(50));
  await act(() => store().updateTask(first?.id ?? "", { status: "done" }));
  expect(store().tasks.filter(({ status }) => status === "done")).toHaveLength(1);
  expect(listDependencies).toHaveBeenCalledTimes(50);
});
