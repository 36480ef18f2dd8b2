import { expect, it } from "vitest";
import { readTeamSettingsRoute, teamSettingsSearch } from "./route";

it.each([
  ["?settings=roles", { view: "roles", expanded: false }],
  ["settings=integrations&integration=slack", { view: "integrations", expanded: true }],
  ["settings=menu&expanded=1", { view: "menu", expanded: false }],
  ["settings=billing&expanded=1", null],
])("reads %s", (search, route) => expect(readTeamSettingsRoute(search)).toEqual(route));

it.each([
  ["tab=members&settings=roles", { view: "menu", expanded: true }, "?tab=members&settings=general&expanded=1"],
  ["tab=members&settings=integrations&integration=slack", null, "?tab=members"],
  ["settings=roles&expanded=1", null, ""],
] as const)("rewrites %s for %j", (search, next, expected) => expect(teamSettingsSearch(search, next)).toBe(expected));
