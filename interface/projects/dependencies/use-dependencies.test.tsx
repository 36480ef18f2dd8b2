// @vitest-environment jsdom
import { act, screen, waitFor } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import { aProject } from "../../testing/projects";
import { renderWithTasks } from "../../testing/task-store";
import { makeTask, testId } from "../../testing/tasks";
import { useProjectDependencies } from "./use-dependencies";

const project = aProject("docks");

function Links() {
  const { edges, blocked, tasksById } = useProjectDependencies(project, true);
  return edges.map(({ id, predecessorId, successorId }) => (
    <p key={id}>
      {tasksById.get(predecessorId)?.title ?? "Hidden"} {blocked.has(successorId) ? "blocks" : "is done"}
    </p>
  ));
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

const ARCHIVED = { status: "done", archivedAt: "2026-03-01T08:00:00.000Z" } as const;

/** Draws a task that waits for another one, which the service shows or not. */
async function drawLink(predecessor: Parameters<typeof makeTask>[0], isShown = true) {
  const [first, next] = [makeTask({ title: "Measure", ...predecessor }), makeTask()];
  const link = { predecessorId: first.id, successorId: next.id, type: "finish_to_start", lagDays: 0 } as const;
  const listDependencies = async () => ({ dependencies: [{ ...link, id: testId(1), createdAt: next.createdAt }] });
  const tasks = isShown ? [first, next] : [next];
  const { store } = await renderWithTasks(<Links />, { tasks, bridge: { tasks: { listDependencies } } });
  return { store, id: first.id };
}

it("lets a finished task block nothing once it is archived, unless it is opened again", async () => {
  const { store, id } = await drawLink(ARCHIVED);
  await screen.findByText("Measure is done");
  await act(() => store().updateTask(id, { status: "todo" }));
  await screen.findByText("Measure blocks");
});

it("counts a task that the user may not see as open", async () => {
  await drawLink(ARCHIVED, false);
  await screen.findByText("Hidden blocks");
});

it("lets a deleted task block nothing", async () => {
  const { store, id } = await drawLink({});
  await screen.findByText("Measure blocks");
  await act(async () => store().deleteTask(id));
  expect(screen.queryByText(/blocks/)).toBeNull();
});
