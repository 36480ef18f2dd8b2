// @vitest-environment jsdom
import { act, renderHook, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { ToastProvider } from "../../../kit/toasts/toast-provider";
import { installBridge } from "../../../testing/bridge";
import { useTimelineDateQueue } from "./date-queue";

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

const on = (day: string) => ({ startDate: day, dueDate: day });
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));

function setUp() {
  const answers: { resolve: (task: unknown) => void; reject: (failure: unknown) => void }[] = [];
  const updateTask = vi.fn(() => new Promise((resolve, reject) => answers.push({ resolve, reject })));
  const { result, unmount } = renderHook(() => useTimelineDateQueue(updateTask), { wrapper: ToastProvider });
  return {
    updateTask,
    answers,
    unmount,
    queue: (id: string, day: string) => act(() => result.current.queue(id, on(day))),
    shown: () => Object.fromEntries(result.current.pending),
  };
}

it("sends only the last of several quick date changes of a task", async () => {
  const { queue, updateTask } = setUp();
  queue("a", "1");
  queue("b", "2");
  await pass(399);
  queue("a", "3");
  await pass(399);
  expect(updateTask).not.toHaveBeenCalled();
  await pass(1);
  expect(updateTask.mock.calls).toEqual([
    ["a", on("3")],
    ["b", on("2")],
  ]);
});

it("keeps a change that was made while the one before was on its way", async () => {
  const { queue, updateTask, answers, shown } = setUp();
  queue("a", "1");
  await pass(400);
  queue("a", "2");
  answers[0]?.resolve({});
  await pass(400);
  expect(shown()).toEqual({ a: on("2") });
  expect(updateTask).toHaveBeenLastCalledWith("a", on("2"));
  answers[1]?.resolve({});
  await pass(0);
  expect(shown()).toEqual({});
});

it("takes back only the change that failed, and says so", async () => {
  const { queue, answers, shown } = setUp();
  queue("a", "1");
  queue("b", "2");
  await pass(400);
  answers[0]?.reject({ code: "UNKNOWN", message: "The dates were refused." });
  await pass(0);
  expect(shown()).toEqual({ b: on("2") });
  expect(screen.getAllByText("The dates were refused.")).toHaveLength(1);
});

it.each(["view", "window"])("sends at once, and once, when the %s closes", async (closing) => {
  const { queue, updateTask, unmount } = setUp();
  queue("a", "1");
  if (closing === "view") {
    unmount();
  } else {
    window.dispatchEvent(new Event("beforeunload"));
  }
  expect(updateTask).toHaveBeenCalledOnce();
  await pass(400);
  expect(updateTask).toHaveBeenCalledOnce();
});

it("sends a batch as one request, tells its conflicts and shows its dates until the list is read again", async () => {
  const batchUpdateDates = vi.fn(async () => ({ updated: [], conflicts: [{ taskId: "b", reason: "Locked" }] }));
  installBridge({ tasks: { batchUpdateDates } });
  let refreshed = () => {};
  const refresh = () => new Promise<void>((resolve) => (refreshed = resolve));
  const { result } = renderHook(() => useTimelineDateQueue(vi.fn(), { refresh }), { wrapper: ToastProvider });
  act(() => result.current.queue("a", on("1")));
  act(() => result.current.queue("b", on("2")));
  await pass(400);
  expect(batchUpdateDates.mock.calls).toEqual([
    [
      {
        updates: [
          { taskId: "a", ...on("1") },
          { taskId: "b", ...on("2") },
        ],
      },
    ],
  ]);
  expect([screen.getAllByText("1 task has a date conflict").length, result.current.pending.size]).toEqual([1, 2]);
  refreshed();
  await pass(0);
  expect(result.current.pending.size).toBe(0);
});
