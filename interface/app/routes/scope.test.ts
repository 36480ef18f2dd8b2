import { expect, it } from "vitest";
import { resolveWorkspaceScope, scopedInboxHref, scopedInsightsHref } from "./scope";

const scopeOf = (route: string) => {
  const [pathname = "", search] = route.split("?");
  return resolveWorkspaceScope(pathname, search);
};

it.each([
  ["/home/teams/", "personal", null],
  ["/home/teams/discover", "personal", null],
  ["/home/teams/inbox", "personal", null],
  ["/home/teams/t1/", "team", "t1"],
  ["/home/teams/inboxes", "team", "inboxes"],
  ["/home/teams/t1/more", "personal", null],
  ["/company", "company", null],
  ["/company/c1/reports?scope=teams&team=t1", "company", "c1"],
  ["/home/inbox?company=c1&scope=teams", "company", "c1"],
  ["/home/tasks?company=c1", "personal", null],
  ["/home/inbox?scope=teams", "team", null],
  ["/home/inbox?scope=Teams", "personal", null],
  ["/home/insights?scope=teams", "personal", null],
  ["/home/insights?scope=teams&team=t1", "team", "t1"],
  ["/home/insights?team=t1", "personal", null],
])("%s belongs to %s %s", (route, kind, id) => {
  const scope = scopeOf(route);
  expect([scope.kind, scope.teamId ?? scope.companyRootId]).toEqual([kind, id]);
});

it.each([
  ["/home/inbox", "/home/insights"],
  ["/home/inbox?scope=teams", "/home/insights?scope=teams"],
  ["/home/inbox?scope=teams&team=a%26b", "/home/insights?scope=teams&team=a%26b"],
  ["/home/inbox?company=c%2F1", "/home/insights"],
])("keeps the workspace of %s", (inbox, insights) => {
  expect([scopedInboxHref(scopeOf(inbox)), scopedInsightsHref(scopeOf(inbox))]).toEqual([inbox, insights]);
});
