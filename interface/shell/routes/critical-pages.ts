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

/** The pages that users open first, fetched as soon as the signed-in window is idle. The likeliest comes first. */
export const CRITICAL_PAGES: readonly LazyPage[] = CRITICAL_PATHS.flatMap((path) => findPage(path) ?? []);
