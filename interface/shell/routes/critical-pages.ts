import type { RoutePattern } from "../../app/routes/table";
import { pageAt } from "./pages";

const CRITICAL_ROUTES: readonly RoutePattern[] = [
  "/home",
  "/home/tasks/:taskId?",
  "/home/insights",
  "/home/inbox",
  "/home/notes",
  "/home/teams",
  "/home/teams/discover",
  "/home/habits",
  "/home/goals",
  "/home/routines",
  "/home/templates",
  "/home/settings",
];

/** Pages that are loaded as soon as the window is idle, because users often open them first. */
export const CRITICAL_PAGES = CRITICAL_ROUTES.map(pageAt);
