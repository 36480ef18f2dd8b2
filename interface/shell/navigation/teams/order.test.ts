import { expect, it } from "vitest";
import { moveSwitcherTeam, orderSwitcherTeams, pickSidebarTeams, stepSwitcherTeam } from "./order";

const teams = (ids: string) => [...ids].map((id) => ({ id, parentTeamId: null }));
const idsOf = (listed: readonly { id: string }[]) => listed.map(({ id }) => id).join("");

it.each([
  ["", "", "abcd"],
  ["cb", "", "cbad"],
  ["cb", "bcda", "bcda"],
  ["cb", "db", "bcda"],
])("with the pins %j and the order %j teams stand as %s", (pinned, order, expected) => {
  const listed = [...teams("abcdx"), { id: "n", parentTeamId: "a" }];
  expect(idsOf(orderSwitcherTeams(listed, new Set("x"), [...pinned], [...order]))).toBe(expected);
});

it.each([
  ["e", "c", "abecd"],
  ["c", "e", "abdec"],
  ["b", "c", undefined],
  ["c", "c", undefined],
  ["z", "c", undefined],
])("moving %s onto %s gives %s", (from, to, expected) => {
  expect(moveSwitcherTeam([..."abcde"], [..."ab"], from, to)?.join("")).toBe(expected);
});

it.each([
  ["e", "top", "abecdf"],
  ["c", "top", undefined],
  ["c", "up", undefined],
  ["c", "down", "abdecf"],
  ["e", "down", undefined],
] as const)("with d and f hidden, stepping %s %s gives %s", (id, step, expected) => {
  expect(stepSwitcherTeam([..."abcdef"], [..."ab"], id, step, [..."abce"])?.join("")).toBe(expected);
});

it.each([
  ["123456", null, "", "", "123456", 0],
  ["123456789x", "9", "", "", "123459", 4],
  ["123456789x", null, "", "8x", "12348x", 4],
  ["12345678", null, "1234567", "", "1234567", 1],
])(
  "of %s with %s active, %j pinned and %j unread, %s are shown",
  (all, activeTeamId, pinned, unread, shown, hidden) => {
    const picked = pickSidebarTeams(teams(all), {
      activeTeamId,
      pinnedIds: new Set(pinned),
      unreadIds: new Set(unread),
    });
    expect([idsOf(picked.visible), picked.hiddenCount]).toEqual([shown, hidden]);
  },
);
