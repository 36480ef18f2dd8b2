import type { Project } from "@shared/productivity/projects";
import { maja } from "./bridge";

/** An active personal project of Maja's. Its id is its title. */
export const aProject = (title: string, fields: Partial<Project> = {}): Project => ({
  id: title,
  userId: maja.id,
  title,
  description: null,
  color: "#6366f1",
  lifeContext: "personal",
  status: "active",
  archivedAt: null,
  teamId: null,
  position: 0,
  figmaLinks: [],
  createdAt: maja.createdAt,
  updatedAt: maja.updatedAt,
  ...fields,
});
