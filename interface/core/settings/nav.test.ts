import { expect, it } from "vitest";
import { filterSettingsNav, resolveSettingsReturnTo, SETTINGS_NAV } from "./nav";

it.each([
  [" 2FA ", ["Account", "security"]],
  ["keys", ["App", "shortcuts"]],
  ["privacy", ["Account", "privacy", "Help", "about"]],
  ["push to talk", ["App", "preferences"]],
  ["trello", ["App", "integrations"]],
  ["nothing of the kind", []],
])("searching for %j leaves %j", (query, expected) => {
  const left = filterSettingsNav(SETTINGS_NAV, query);
  expect(left.map((entry) => (entry.type === "group" ? entry.label : entry.item.id))).toEqual(expected);
});

it.each([
  [{ from: "/home/teams/t?tab=work" }, "/home/notes", "/home/teams/t?tab=work"],
  [{ from: "/home/settings?panel=about" }, "/home/notes", "/home/notes"],
  [{ from: "//elsewhere.example" }, "https://elsewhere.example", "/home"],
  [null, "/home/teams/t?tab=voice&joinCall=1", "/home/teams/t?tab=voice"],
  [null, null, "/home"],
])("opened with %j and %j the settings lead back to %s", (state, returnTo, expected) => {
  expect(resolveSettingsReturnTo(state, returnTo)).toBe(expected);
});
