import { afterEach, expect, it, vi } from "vitest";
import { dayKeyFromDate } from "../../kit/dates/days";
import { localIso, makeTask } from "../../testing/tasks";
import { completionBars, completionBarsSummary } from "./completion-bars";
import { overdueSummary } from "./metrics";
import { type InsightsPeriod, periodRange } from "./periods";
import { buildTeamsInsightsModel, formatCompletedDelta } from "./teams/model";
import { shouldShowTrendLabel, trendHitBand } from "./trend/geometry";
import { fillCompletionBuckets } from "./trend/series";

const at = (moment: string) => new Date(localIso(moment));
const done = (moment: string, more: Parameters<typeof makeTask>[0] = {}) =>
  makeTask({ status: "done", completedAt: localIso(moment), ...more });

afterEach(() => vi.unstubAllEnvs());

it.each<[InsightsPeriod, string, string]>([
  ["week", "2026-03-29 23:30", "2026-03-16 2026-03-23 2026-03-30"],
  ["week", "2026-10-26 00:00", "2026-10-19 2026-10-26 2026-11-02"],
  ["month", "2026-03-31", "2026-02-01 2026-03-01 2026-04-01"],
  ["quarter", "2026-02-14", "2025-10-01 2026-01-01 2026-04-01"],
])("the %s around %s lies between midnights, also when the clocks change", (period, now, days) => {
  vi.stubEnv("TZ", "Europe/Stockholm");
  const { prevStart, start, end } = periodRange(period, at(now));
  expect([prevStart, start, end].map(dayKeyFromDate).join(" ")).toBe(days);
  expect([prevStart, start, end].map((bound) => bound.getHours())).toEqual([0, 0, 0]);
});

it.each<[InsightsPeriod, number, string, number, string]>([
  ["week", 7, "Mon Tue Wed Thu Fri Sat Sun", 3, "Mon 0, Tue 1, Wed 0, Thu 1, Fri 0, Sat 0, Sun 0"],
  ["month", 31, "1 8 15 22 29", 28, "2 total, busiest Tue, Oct 27 with 1"],
  ["quarter", 14, "Oct Nov Dec", 4, "2 total, busiest Week of Oct 22 with 1"],
])("draws the bars of a %s up to its end", (period, count, labels, current, summary) => {
  vi.stubEnv("TZ", "Europe/Stockholm");
  const now = at("2026-10-29 10:00");
  const completed = [done("2026-10-27 23:30"), done("2026-10-29 00:00")];
  const bars = completionBars(period, periodRange(period, now), completed, now);
  expect(bars).toHaveLength(count);
  expect(bars.flatMap(({ label }) => label || []).join(" ")).toBe(labels);
  expect(bars.findIndex((bar) => bar.current)).toBe(current);
  expect(completionBarsSummary(period, bars)).toBe(summary);
});

it.each([
  [[], "Nothing overdue"],
  [["2026-03-11"], "Oldest is from yesterday"],
  [["2026-03-11", "2026-03-09"], "Oldest is from Monday"],
  [["2026-03-05"], "Oldest is from Mar 5"],
])("tells the oldest of %j", (days, text) => {
  const overdue = days.map((day) => makeTask({ dueDate: localIso(day) }));
  expect(overdueSummary(overdue, at("2026-03-12 09:00")).text).toBe(text);
});

it("shows days without a completed task as 0", () => {
  const sent = [
    { date: "2026-03-29", count: 2 },
    { date: "2026-04-02", count: 9 },
  ];
  expect(fillCompletionBuckets("2026-03-28", "2026-03-30", sent).map(({ count }) => count)).toEqual([0, 2, 0]);
});

it("labels a long trend sparsely, and gives a single day the whole width", () => {
  const labelled = (days: number) => [...Array(days).keys()].filter((index) => shouldShowTrendLabel(index, days));
  expect(labelled(30)).toEqual([0, 5, 10, 15, 20, 25, 29]);
  expect(labelled(32)).toEqual([0, 6, 12, 18, 24, 31]);
  expect(trendHitBand(0, 1)).toEqual({ x: 0, width: 720 });
  expect(trendHitBand(1, 3)).toEqual({ x: 190, width: 340 });
});

it.each([
  [0, 0, "No change"],
  [5, 0, "Up"],
  [2, 3, "-33%"],
  [201, 200, "+1%"],
  [199, 200, "No change"],
])("%i against %i reads %s", (current, previous, text) => {
  expect(formatCompletedDelta(current, previous, "before").text).toBe(`${text} vs before`);
});

it("counts a team's completed task in only one range and one week", () => {
  const teams = [
    { id: "ops", name: "Ops" },
    { id: "desk", name: "Desk" },
  ];
  const ops = { teamId: "ops" };
  const tasks = [
    done("2026-02-11 23:59", ops),
    done("2026-02-12 00:00", { ...ops, assigneeId: "me" }),
    done("2026-02-19 00:00", ops),
    makeTask({ ...ops, status: "done", completedAt: null, updatedAt: localIso("2026-03-12 09:00") }),
    makeTask({ ...ops, completedAt: localIso("2026-03-10"), dueDate: localIso("2026-03-12 08:00") }),
    makeTask({ teamId: "desk", dueDate: localIso("2026-03-01") }),
  ];
  expect(buildTeamsInsightsModel(teams, tasks, "me", "4w", at("2026-03-12 09:00"))).toMatchObject({
    completedDelta: { text: "+200% vs previous 4 weeks" },
    sharePercent: 33,
    shareDetail: "1 of 3",
    overdue: 2,
    overdueDetail: "1 in Ops",
    rows: [{ name: "Ops", completed: 3, open: 1, trend: [1, 1, 0, 1] }, { name: "Desk" }],
  });
});
