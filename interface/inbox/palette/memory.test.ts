// @vitest-environment jsdom
import { beforeEach, expect, it } from "vitest";
import { loadClickStats, loadRecents, pushRecent, type RecentEntry, recordCommandClick } from "./memory";

const task = (id: string, title = id): RecentEntry => ({ kind: "task", id, title });

beforeEach(() => localStorage.clear());

it("keeps the five newest entries, each once", () => {
  const stored = [
    task("a"),
    { kind: "project", id: "x", title: "x" },
    { ...task("b"), kind: "team" },
    ..."bcde".split("").map((id) => task(id)),
  ];
  localStorage.setItem("tarnivex:command-recents", JSON.stringify(stored));
  pushRecent(localStorage, task("b", "renamed"));
  pushRecent(localStorage, task("f"));
  expect(loadRecents(localStorage).map(({ title }) => title)).toEqual(["f", "renamed", "a", "b", "c"]);
});

it("counts how often a command was chosen, and forgets the oldest of too many", () => {
  const stored = Array.from({ length: 200 }, (_, index) => ({ id: `c${index}`, count: 1, lastClickedAt: index }));
  localStorage.setItem("tarnivex:command-click-stats", JSON.stringify(stored));
  recordCommandClick(localStorage, "c0");
  recordCommandClick(localStorage, "new");
  const stats = loadClickStats(localStorage);
  expect([stats.size, stats.get("c0")?.count, stats.has("c1")]).toEqual([200, 2, false]);
});

it("remembers recent items until the next start if the storage fails", () => {
  const fail = () => {
    throw new Error("Full");
  };
  expect(pushRecent({ getItem: fail, setItem: fail }, task("a"))).toEqual([task("a")]);
});
