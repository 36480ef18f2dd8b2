// @vitest-environment jsdom

import type { Bridge } from "@shared/ipc/bridge";
import type { SavedFilter } from "@shared/productivity/saved-filters";
import { act, fireEvent, screen } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import { maja } from "../../../testing/bridge";
import { fill } from "../../../testing/steps";
import { makeTask, testId } from "../../../testing/tasks";
import { renderOverTasks } from "../../../testing/tasks-page";
import { PersonalTasksHeader } from "../header";
import { TasksActiveFilterChips } from "./active-chips";

const preset = (name: string, more: Partial<SavedFilter> = {}): SavedFilter => ({
  id: testId(name.length),
  userId: maja.id,
  lifeContext: "personal",
  name,
  spec: {},
  position: 0,
  createdAt: maja.createdAt,
  updatedAt: maja.updatedAt,
  ...more,
});

async function openFilters(savedFilters: Partial<Bridge["savedFilters"]> = {}) {
  const page = await renderOverTasks(
    <>
      <PersonalTasksHeader canCreate />
      <TasksActiveFilterChips />
    </>,
    {
      at: "/home/tasks",
      tasks: [makeTask({ tags: ["money"], priority: "high" }), makeTask({ title: "Oil the chain", tags: ["bike"] })],
      bridge: { savedFilters: { list: async () => ({ filters: [] }), ...savedFilters } },
    },
  );
  await press("Filter");
  return page;
}

const button = (name: string) => screen.queryByRole("button", { name });
const press = (name: string) => act(async () => fireEvent.click(screen.getByRole("button", { name })));

it("offers to save only what a preset can hold, and lists it by name", async () => {
  const create = vi.fn<Bridge["savedFilters"]["create"]>(async ({ name }) => preset(name));
  await openFilters({ list: async () => ({ filters: [preset("Urgent ones")] }), create });
  await press("#money");
  expect(button("Save preset")).toBeNull();

  fill("Search tasks", " bank ");
  fill("Preset name", " Bank ");
  await press("Save preset");
  expect(create.mock.calls).toEqual([[{ lifeContext: "personal", name: "Bank", spec: { q: "bank" } }]]);
  expect(screen.getByRole("group", { name: "Saved presets" }).textContent).toBe("Saved presetsBankUrgent ones");
});

it("applies a preset in place of the filters, and clears them with the search", async () => {
  const filters = [preset("High", { spec: { q: "bank", priority: "high" } })];
  const { store } = await openFilters({ list: async () => ({ filters }) });
  await press("#bike");
  await press("#money");
  expect([button("Filter, 2 active"), button("Clear all")]).not.toContain(null);

  await press("High");
  expect(store()).toMatchObject({ filterPriority: "high", filterTags: [] });
  expect(button("Remove priority filter High")).not.toBeNull();
  expect(button("Clear all")).toBeNull();

  const search = screen.getByLabelText<HTMLInputElement>("Search tasks");
  expect(search.value).toBe("bank");
  await press("Clear filters");
  expect([search.value, store().filterPriority]).toEqual(["", "all"]);
});

it("hides the filter presets of another workspace, even if they are loaded late", async () => {
  const answers: ((answer: { filters: SavedFilter[] }) => void)[] = [];
  const { life } = await openFilters({ list: () => new Promise((resolve) => answers.push(resolve)) });
  await act(async () => answers.at(-1)?.({ filters: [preset("At home")] }));
  expect(button("At home")).not.toBeNull();
  await act(async () => life().setContext("business"));
  expect(button("At home")).toBeNull();
});

it("focuses the search on '/', except where that is text or part of another shortcut", async () => {
  await openFilters();
  await press("Filter");
  const search = screen.getByLabelText("Search tasks");
  fireEvent.keyDown(document.body, { key: "/", ctrlKey: true });
  expect(document.activeElement).not.toBe(search);
  expect(fireEvent.keyDown(document.body, { key: "/", shiftKey: true })).toBe(false);
  expect(document.activeElement).toBe(search);
  expect(fireEvent.keyDown(search, { key: "/" })).toBe(true);
});

it("passes the focus from a removed chip to its neighbour, and from the last one to the filter button", async () => {
  await openFilters();
  await press("#money");
  await press("#bike");
  await press("Remove tag filter bike");
  expect(document.activeElement).toBe(button("Remove tag filter money"));
  await press("Remove tag filter money");
  expect(document.activeElement).toBe(button("Filter"));
});
