import { afterEach, expect, it, vi } from "vitest";
import { buildCloudLinkProgressState, runCloudLinkFileWithAnimatedProgress } from "./link-progress";

afterEach(() => vi.useRealTimers());

it.each([
  [2, 3, 50, 50],
  [2, 3, 92, 64],
  [1, 8, 100, 13],
  [3, 3, 140, 100],
  [1, 0, 50, 0],
])("file %i of %i at %i percent makes %i of the batch", (index, count, reached, percent) =>
  expect(buildCloudLinkProgressState("a", index, count, reached).percent).toBe(percent),
);

it.each([
  ["succeeds", () => "linked", 100],
  ["fails", () => Promise.reject(new Error("No")), 92],
])("creeps to 92 and stops when a slow link %s", async (_outcome, answer, last) => {
  vi.useFakeTimers();
  const seen: number[] = [];
  const link = () => new Promise((resolve) => setTimeout(resolve, 5000)).then<unknown>(answer);
  const ended = Promise.allSettled([
    runCloudLinkFileWithAnimatedProgress("a", 1, 1, ({ filePercent }) => seen.push(filePercent), link),
  ]);
  await vi.advanceTimersByTimeAsync(5000);
  expect(await ended).toMatchObject([{ status: last === 100 ? "fulfilled" : "rejected" }]);
  expect([seen[0], seen[18], seen[19], seen.at(-1), vi.getTimerCount()]).toEqual([0, 90, 92, last, 0]);
});
