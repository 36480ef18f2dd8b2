// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { endKeySequence, keySequenceOf } from "../../base/key-sequence";
import { App } from "../../start/app";
import { installBridge, maja } from "../../testing/bridge";
import { buildActiveShortcutBindings, buildOverlayShortcutBindings } from "./bindings";
import { matchShortcut } from "./matcher";

afterEach(() => {
  cleanup();
  endKeySequence();
});

const active = buildActiveShortcutBindings({
  navigate() {},
  startCreate() {},
  setContext() {},
  context: "personal",
  personalScope: false,
});

it.each([
  ["g t", 100, "go-tasks"],
  ["G T", 100, "go-tasks"],
  ["g t", 900, undefined],
  ["x g g h", 100, "go-home"],
  ["g Shift h", 100, "go-home"],
  ["g c", 100, "new-task"],
  ["g", 100, undefined],
])("takes %j, %i ms apart, for %s", (typed, pause, id) => {
  const matches = typed.split(" ").map((key, index) => {
    const press = Object.defineProperty(new KeyboardEvent("keydown", { key }), "timeStamp", { value: index * pause });
    // Imitates a listener of the page that runs earlier.
    keySequenceOf(press);
    return matchShortcut(keySequenceOf(press), active)?.id;
  });
  expect(matches.filter(Boolean)).toEqual(id ? [id] : []);
});

it.each([
  ["/home/projects/p", false, ["New task", "Toggle complete"]],
  ["/home/tasks", false, ["New task", "Select task", "Mark done"]],
  ["/home/tasks/t", true, ["New task", "Mark done / reopen"]],
])("lists each key once at %s", (pathname, isTaskOpen, labels) => {
  const rows = buildOverlayShortcutBindings(active, { pathname, search: "", isTaskOpen });
  expect(rows.filter(({ keys }) => ["c", "x", "d"].includes(keys.join())).map(({ label }) => label)).toEqual(labels);
});

it("keeps the letters that follow Ctrl+K for the palette, before its code is there", async () => {
  // Never idle, so that no code is loaded ahead.
  vi.stubGlobal("requestIdleCallback", () => 0);
  location.hash = "#/home/nowhere";
  const search = { globalSearch: async () => ({ results: [] }) };
  installBridge({ search }, maja);
  render(<App />);
  await waitFor(() => expect(document.querySelector(".sidebar__search")).not.toBeNull());
  fireEvent.keyDown(document.body, { key: "k", ctrlKey: true });
  expect(screen.queryByRole("combobox")).toBeNull();
  for (const key of "cgt") {
    fireEvent.keyDown(document.body, { key });
  }
  expect(await screen.findByRole("combobox", { name: "Search commands" })).toHaveProperty("value", "cgt");
  expect([location.hash, screen.getAllByRole("dialog").length]).toEqual(["#/home/nowhere", 1]);
});

it("runs a shortcut once while its keys are held down", async () => {
  location.hash = "#/home/nowhere";
  installBridge({}, maja);
  render(<App />);
  await waitFor(() => expect(document.querySelector(".sidebar__search")).not.toBeNull());
  const before = history.length;
  for (const repeat of [false, true, true]) {
    fireEvent.keyDown(document.body, { key: "G", shiftKey: true, repeat });
  }
  await waitFor(() => expect(location.hash).toContain("/home/goals"));
  expect(history.length).toBe(before + 1);
});
