import { msg } from "@shared/i18n/msg";
import { ROUTINES_LIBRARY_HREF } from "@shared/links/personal-items";
import { discoverTeamsHref, SETTINGS_PATH, teamsHref } from "@shared/links/routes";

export interface NavTarget {
  id: string;
  title: string;
  path: string;
  /** Further search terms, in English. */
  keywords?: readonly string[];
  gKeys?: readonly string[] | undefined;
}

type Row = readonly [id: string, title: string, path: string, keywords: readonly string[], letter?: string];

const ROWS: readonly Row[] = [
  ["home", msg("Today"), "/home", ["dashboard", "home"], "h"],
  ["tasks", msg("Tasks"), "/home/tasks", ["todo", "my tasks"], "t"],
  ["insights", msg("Insights"), "/home/insights", ["analytics", "stats"], "v"],
  ["inbox", msg("Inbox"), "/home/inbox", ["messages"], "i"],
  ["teams", msg("Teams"), teamsHref, ["workspace"], "u"],
  ["discoverTeams", msg("Discover teams"), discoverTeamsHref, ["browse", "join", "public teams"]],
  ["habits", msg("Habits"), "/home/habits", ["daily"], "b"],
  ["notes", msg("Notes"), "/home/notes", [], "n"],
  ["goals", msg("Goals"), "/home/goals", ["planning"], "o"],
  ["routines", msg("Routines"), ROUTINES_LIBRARY_HREF, ["daily"], "r"],
  ["recurring", msg("Recurring tasks"), "/home/recurring-tasks", [], "q"],
  ["templates", msg("Templates"), "/home/templates", ["blueprint"], "l"],
  ["archive", msg("Archive"), "/home/archive", ["archived", "restore"], "a"],
  ["projects", msg("Projects"), "/home/projects", ["work"], "p"],
  ["dayOverview", msg("Today: Now"), "/home?phase=now", ["today", "daily planning"], "d"],
  ["morning", msg("Today: Morning"), "/home?phase=morning", ["daily", "planning"], "m"],
  ["evening", msg("Today: Evening"), "/home?phase=evening", ["daily review"], "e"],
  ["planMorning", msg("Plan your day"), "/home/planning/morning", ["morning", "ritual", "daily planning"]],
  ["wrapEvening", msg("Wrap up your day"), "/home/planning/evening", ["evening", "ritual", "review", "shutdown"]],
  [
    "calendar",
    msg("Calendar"),
    "/home/calendar",
    ["month", "week", "schedule", "planning month", "google calendar", "outlook"],
    "y",
  ],
  ["settings", msg("Settings"), SETTINGS_PATH, ["preferences", "account"], "s"],
];

/** The user's pages. The palette finds them by name, and "g" with a letter opens them. */
export const NAV_TARGETS: readonly NavTarget[] = ROWS.map(([id, title, path, keywords, letter]) => ({
  id,
  title,
  path,
  keywords,
  gKeys: letter ? ["g", letter] : undefined,
}));
