// @vitest-environment jsdom
import { act } from "@testing-library/react";
import { expect, it } from "vitest";
import { makeTask, testId } from "../../testing/tasks";
import { renderOverTasks } from "../../testing/tasks-page";
import { useTaskPanelUrlState } from "./panel-url";

const [A, B] = [testId(1), testId(2)];

function Page() {
  useTaskPanelUrlState(true);
  return null;
}

const open = (at: string) => renderOverTasks(<Page />, { at, tasks: [makeTask({ id: A }), makeTask({ id: B })] });

it.each([
  ["opened here", "/home?day=1"],
  ["that came with the address", `/home?day=1&task=${A}`],
])("closes a panel %s for good, however many tasks it showed, and leaves no entry behind", async (_, at) => {
  const { store, address, back } = await open(at);
  await act(async () => store().openTask(A));
  await act(async () => store().openTask(B));
  expect(address()).toBe(`/home?day=1&task=${B}`);
  await act(async () => store().closePanel());
  expect([store().selectedId, address()]).toEqual([null, "/home?day=1"]);
  await back();
  expect(address()).toBe("/before");
});

it("opens and closes the task panel with the window's history, and closes it with its page", async () => {
  const { store, go, back } = await open("/home");
  await act(async () => store().openTask(A));
  await back();
  expect(store().selectedId).toBeNull();
  await go(`/home?task=${B}`);
  expect(store().selectedId).toBe(B);
  await go("/before");
  expect(store().selectedId).toBeNull();
});
