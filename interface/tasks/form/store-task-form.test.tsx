// @vitest-environment jsdom
import { act, fireEvent, screen, waitFor } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import { holdRequests, settle } from "../../testing/slow-network";
import { renderWithTasks } from "../../testing/task-store";
import { StoreTaskForm } from "./store-task-form";

const field = (label: string) => screen.getByLabelText<HTMLInputElement>(label);
const type = (label: string, value: string) => fireEvent.change(field(label), { target: { value } });
const typed = () => [field("Title").value, field("Description").value];

/** Sends "Buy milk", and leaves the form open for the next task. */
async function sendAndGoOn() {
  const bridge = { projects: { list: async () => ({ projects: [] }) } };
  const { store, service } = await renderWithTasks(<StoreTaskForm />, { bridge });
  const held = holdRequests(service.api.create);
  act(() => store().startCreate());
  fireEvent.click(await screen.findByLabelText("Create another"));
  type("Title", "Buy milk");
  type("Description", "Oat");
  await settle(() => fireEvent.click(screen.getByRole("button", { name: "Create task" })));
  expect(typed()).toEqual(["", ""]);
  return { store, held };
}

it("keeps the letters that follow the shortcut for the title, however late its form is loaded", async () => {
  const bridge = { projects: { list: async () => ({ projects: [] }) } };
  const { store } = await renderWithTasks(<StoreTaskForm />, { bridge });
  const heard = vi.fn();
  window.addEventListener("keydown", heard);
  act(() => store().startCreate());
  expect(screen.queryByLabelText("Title")).toBeNull();
  for (const key of ["Shift", "P", "a", "x", "Backspace", "y", " "]) {
    fireEvent.keyDown(document.body, { key });
  }
  expect(heard).toHaveBeenCalledOnce();
  await waitFor(() => expect(field("Title").value).toBe("Pay "));
  expect(field("Title").selectionStart).toBe(4);
});

it.each([
  ["", "Buy milk"],
  ["Pay th", "Buy milk Pay th"],
])("gives a refused task back in front of %j", async (since, title) => {
  const { held } = await sendAndGoOn();
  type("Title", since);
  await held(0).fail();
  expect(typed()).toEqual([title, "Oat"]);
});

it("keeps a task that is refused after the form was closed for the next opening, once", async () => {
  const { store, held } = await sendAndGoOn();
  act(() => store().closeForm());
  await held(0).fail();
  expect(store().formState).toBeNull();
  for (const shown of [
    ["Buy milk", "Oat"],
    ["", ""],
  ]) {
    await settle(() => store().startCreate());
    expect(typed()).toEqual(shown);
    await settle(() => store().closeForm());
  }
});
