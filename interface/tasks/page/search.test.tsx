// @vitest-environment jsdom
import { fireEvent, screen } from "@testing-library/react";
import { expect, it } from "vitest";
import { renderWithTasks } from "../../testing/task-store";
import { TeamTasksSearch } from "./search";

it('opens a team\'s search with "/", so that the letters after it reach no task', async () => {
  await renderWithTasks(<TeamTasksSearch />);
  screen.getByRole("button", { name: "Search tasks" });
  for (const _time of ["opens it", "leads back to it"]) {
    fireEvent.keyDown(document.body, { key: "/" });
    const field = screen.getByRole("searchbox", { name: "Search tasks" });
    expect(document.activeElement).toBe(field);
    field.blur();
  }
});
