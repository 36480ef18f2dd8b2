// @vitest-environment jsdom
import { expect, it } from "vitest";
import { stopClock } from "../../testing/steps";
import { makeTask } from "../../testing/tasks";
import { noteNewTask, takeNewTasks } from "./new-tasks";

it("leads a list to a task that was just made, but not to one that was made on another page a while ago", () => {
  const pass = stopClock();
  const [old, fresh] = [makeTask({ id: "temp-old" }), makeTask({ id: "temp-fresh" })];
  noteNewTask(old.id);
  pass(11_000);
  noteNewTask(fresh.id);
  expect(takeNewTasks([old, fresh])).toEqual([fresh]);
  expect(takeNewTasks([old, fresh])).toEqual([]);
});
