import type { Project } from "@shared/productivity/projects";
import { createAccountCache, registerTeamCache } from "../../data/client-caches";

/** By scope ("default" for the personal one, else the team's id), and after a colon by status. */
export const projectsListCache = createAccountCache<Project[]>();

registerTeamCache((teamId) => {
  for (const key of projectsListCache.keys().filter((key) => key.startsWith(teamId))) {
    projectsListCache.invalidate(key);
  }
});
