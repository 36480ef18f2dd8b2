import type { ProjectStatusReport } from "@shared/productivity/project-status-reports";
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

/** A published update of the project "Docks". Its id is its summary. */
export const aReport = (summary: string, fields: Partial<ProjectStatusReport> = {}): ProjectStatusReport => ({
  id: summary,
  projectId: "Docks",
  authorUserId: "",
  health: "on_track",
  status: "published",
  summary,
  accomplishments: null,
  blockers: null,
  nextSteps: null,
  metricsSnapshot: null,
  publishedAt: null,
  periodStart: null,
  periodEnd: null,
  createdAt: "",
  updatedAt: "",
  ...fields,
});
