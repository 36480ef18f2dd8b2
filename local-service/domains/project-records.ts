import { projectStatusReportSchema } from "@shared/productivity/project-status-reports";
import { projectSchema } from "@shared/productivity/projects";
import { hasMinTeamRole } from "@shared/teams/roles";
import type { Rule } from "../access";
import { Records } from "../records";

export const projects = new Records("projects", projectSchema, {
  missing: "PROJECT_NOT_FOUND",
  event: "projects.changed",
  eventDetails: ({ id }) => ({ projectId: id }),
  isGranted: ({ projectIds }, { id }) => projectIds.includes(id),
});

export const statusReports = new Records("project-status-reports", projectStatusReportSchema, {
  missing: "STATUS_REPORT_NOT_FOUND",
  event: "projects.changed",
  eventDetails: ({ projectId }) => (projectId ? { projectId } : {}),
});

/** Whether the user may set the project's health and post updates. Doesn't check whether they may read it. */
export const mayLeadProject: Rule = ({ owner }, userId, role) =>
  role !== "guest" && (owner === userId || (role !== null && hasMinTeamRole(role, "manager")));

/** Whether the user may change, share and delete the project. */
export const mayEditProject: Rule = (row, userId, role) => {
  const { visibility, memberAccess, editorUserIds = [] } = row.record;
  const isEditor = visibility === "public" ? memberAccess === "edit" : editorUserIds.includes(userId);
  return mayLeadProject(row, userId, role) || (role !== "guest" && isEditor);
};
