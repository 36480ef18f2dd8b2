import { expect, it } from "vitest";
import { resolveRouteDocumentTitle, resolveRouteTitleNames } from "./titles";

const known = {
  teams: [{ id: "t1", name: "Workshop" }],
  companies: [{ id: "c1", name: "Harbour Cycles" }],
  departments: [{ id: "d1", name: "Rentals" }],
};

it.each([
  ["", "Today"],
  ["/home/", "Today"],
  ["/home/tasks/42", "Tasks"],
  ["/home/inbox?scope=teams", "Team inbox"],
  ["/home/insights?scope=Teams", "Insights"],
  ["/home/teams/discover", "Discover"],
  ["/home/teams/t1", "Workshop"],
  ["/home/teams/t2", "Team"],
  ["/home/teams/t1/more", "Page not found"],
  ["/home/tasksx", "Page not found"],
  ["/home/planning/month", "Page not found"],
  ["/login", "Tarnivex"],
  ["/company/c1", "Harbour Cycles"],
  ["/company/c2/", "Company"],
  ["/company/c1/departments/d1", "Rentals"],
  ["/company/c1/departments/d2", "Department"],
  ["/company/c1/approvals/new", "New request"],
  ["/company/c1/approvals/7", "Approval"],
  ["/company/c1/admin/policy", "Company settings"],
  ["/company/c1/other", "Page not found"],
])("%s is called %s", (route, title) => {
  const [pathname = "", search] = route.split("?");
  expect(resolveRouteDocumentTitle(pathname, search, resolveRouteTitleNames(pathname, known))).toBe(title);
});
