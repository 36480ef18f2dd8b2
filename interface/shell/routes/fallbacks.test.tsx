// @vitest-environment jsdom
import { cleanup, render, screen } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { afterEach, expect, it } from "vitest";
import { setPlanRailHidden } from "../../calendar/plan-rail";
import { resolveDashboardRouteFallback } from "./fallbacks";

afterEach(cleanup);

const show = (route: string) =>
  render(
    <MemoryRouter initialEntries={[route]}>{resolveDashboardRouteFallback(route.split("?")[0] ?? "")}</MemoryRouter>,
  );

it.each([
  ["/home/", "Loading today"],
  ["/home/insights", "Loading insights"],
  ["/home/insights?scope=teams", "Loading team insights"],
  ["/home/teams/t1?tab=work&view=gantt", "Loading team"],
  ["/home/tasks/42", "Loading tasks"],
  ["/home/teams", "Loading teams"],
  ["/home/teams/discover", "Loading public teams"],
  ["/home/teams/inbox", "Loading"],
  ["/home/teams/t1?tab=members", "Loading team"],
  ["/home/teams/t1/more", "Loading"],
  ["/home/projects/p1", "Loading project"],
  ["/home/projects/", "Loading projects"],
  ["/home/archive", "Loading archive"],
  ["/home/settings?panel=about", "Loading settings"],
  ["/company/c1/", "Loading company"],
  ["/company/c1/approvals/new", "Loading new request"],
  ["/company/c1/approvals/7", "Loading approval"],
  ["/company/c1/admin/policy", "Loading company settings"],
  ["/company/c1/other", "Loading"],
])("%s announces %s, and nothing else", (route, label) => {
  show(route);
  expect(screen.getByRole("status").textContent).toBe(label);
});

it.each([
  ["", false, true],
  ["?mode=week", false, false],
  ["?mode=month", true, false],
])("the calendar%s with its rail hidden: %s leaves it room: %s", (search, hidden, drawn) => {
  setPlanRailHidden(hidden);
  show(`/home/calendar${search}`);
  expect(screen.queryByText("Month focus") !== null).toBe(drawn);
});
