import type { LazyPage } from "../../base/lazy-page";
import { findPage } from "./pages";

const CRITICAL_PATHS = [
  "/home",
  "/home/tasks",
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
export const CRITICAL_PAGES: readonly LazyPage[] = CRITICAL_PATHS.flatMap((path) => findPage(path) ?? []);
