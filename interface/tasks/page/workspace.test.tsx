// @vitest-environment jsdom
import { act, fireEvent, screen } from "@testing-library/react";
import { expect, it } from "vitest";
import { renderWithTasks } from "../../testing/task-store";
import { makeTask } from "../../testing/tasks";
import { TasksBulkSelectionProvider } from "./bulk/provider";
import { TasksPageWorkspace } from "./workspace";

it("offers another try where no task could be loaded", async () => {
  const { service, store } = await renderWithTasks(
    <TasksBulkSelectionProvider>
      <TasksPageWorkspace />
    </TasksBulkSelectionProvider>,
    { tasks: [] },
  );
  service.api.list.mockRejectedValueOnce({ code: "REQUEST_FAILED", message: "The service said no." });
  await act(() => store().refresh({ force: true }));
  expect((await screen.findByRole("alert")).textContent).toContain("The service said no.");

  const task = makeTask({ title: "Pay the rent", dueDate: new Date().toISOString() });
  service.stored.set(task.id, task);
  fireEvent.click(screen.getByRole("button", { name: "Try again" }));
  await screen.findByText(task.title);
  expect(screen.queryByRole("alert")).toBeNull();
});
