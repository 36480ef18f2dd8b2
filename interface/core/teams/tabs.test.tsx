// @vitest-environment jsdom
import { act, renderHook } from "@testing-library/react";
import { MemoryRouter, useLocation } from "react-router";
import { expect, it } from "vitest";
import { visibleTeamDetailTabs } from "./tabs";
import { useTeamDetailTabs } from "./use-team-detail-tabs";

function openAt(search: string) {
  return renderHook(() => ({ ...useTeamDetailTabs(), search: useLocation().search }), {
    wrapper: ({ children }) => <MemoryRouter initialEntries={[`/${search}`]}>{children}</MemoryRouter>,
  }).result;
}

it.each([
  ["?tab=other", "overview", "?tab=other"],
  ["?tab=invites", "members", "?tab=invites"],
  ["?tab=tasks&task=1", "work", "?tab=work&task=1&section=tasks"],
  ["?tab=tasks&section=notes", "work", "?tab=work&section=notes"],
  ["?section=&tab=work", "work", "?section=tasks&tab=work"],
  ["?tab=work&section=taks", "work", "?tab=work&section=taks"],
  ["?tab=roles&settings=general", "roles", "?tab=roles&settings=general"],
])("%s shows %s at %s", (opened, activeTab, search) => {
  expect(openAt(opened).current).toMatchObject({ activeTab, search });
});

it("removes the work tab's settings from the address when another tab is opened", () => {
  const tabs = openAt("?tab=work&task=1&view=list&invite=1");
  act(() => tabs.current.setActiveTab("members"));
  expect(tabs.current.search).toBe("?tab=members&invite=1");
});

it.each([
  [null, undefined],
  ["guest", "messages"],
  ["member", "members"],
  ["manager", "channels"],
  ["admin", "roles"],
] as const)("a %s sees the tabs up to %s", (role, last) => expect(visibleTeamDetailTabs(role).at(-1)).toBe(last));
