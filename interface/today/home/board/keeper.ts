/*
 * Loads the stores that the widgets in the current layout depend on, and renders nothing. The
 * layout gives the widget types, the catalogue gives their needs, and each need switches one of
 * the hooks below.
 */
import { useOwnProjects } from "../../../core/projects/store";
import { PERSONAL_SCOPES } from "../../../core/teams/productivity-scope";
import { useResource } from "../../../data/resource";
import { goalsResource } from "../../../personal/goals/store";
import { habitsResource } from "../../../personal/habits/store";
import { routinesResource } from "../../../personal/routines/store";
import { WIDGET_DEFINITIONS } from "./catalogue";
import { dashboardLayoutPrefs } from "./stored-layout";

/** Keeps the data of the board's widgets loaded, whatever page is shown. */
export function BoardDataKeeper() {
  const { layout } = dashboardLayoutPrefs.useValue();
  // The set merges repeated needs. On the default board only `personal_today` has any, so habits,
  // goals and routines are wanted but projects aren't.
  const needs = new Set(layout.flatMap(({ type }) => WIDGET_DEFINITIONS[type].requires ?? []));
  // Hooks can't be called conditionally, so a store that isn't needed gets null instead of a
  // scope.
  useResource(habitsResource, needs.has("habits") ? PERSONAL_SCOPES.personal : null);
  useResource(goalsResource, needs.has("goals") ? PERSONAL_SCOPES.personal : null);
  useResource(routinesResource, needs.has("routines") ? PERSONAL_SCOPES.personal : null);
  useOwnProjects(needs.has("projects"));
  return null;
}
