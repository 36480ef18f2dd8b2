import { expect, it } from "vitest";
import { teamSectionOwnsWindowBar, teamWindowBarHeading } from "./window-bar";

it.each([
  [" Docks ", "work", "goals", "Docks · Goals", false],
  ["", "work", "routines", "Habits & routines", false],
  ["Docks", "work", "files", "Docks · Notes & files", true],
  ["Docks", "tasks", null, "Docks · Tasks", true],
  ["Docks", "work", "calendar", "Docks · Tasks", false],
  ["Docks", "invites", "requests", "Docks · Members", true],
  ["Docks", "unknown", "notes", "Docks · Overview", false],
])("%j on tab %s, section %s, is headed %j and has a bar of its own: %s", (name, tab, section, heading, owns) => {
  expect(teamWindowBarHeading(name, tab, section)).toBe(heading);
  expect(teamSectionOwnsWindowBar(tab, section)).toBe(owns);
});
