import { projectStatusReportSchema } from "@shared/productivity/project-status-reports";
import { projectSchema } from "@shared/productivity/projects";
import { Records } from "../records";

export const projects = new Records("projects", projectSchema, {
  missing: "PROJECT_NOT_FOUND",
  event: "projects.changed",
  sharingForbidden: "FORBIDDEN",
  isGranted: ({ projectIds }, { id }) => projectIds.includes(id),
});

export const statusReports = new Records("project-status-reports", projectStatusReportSchema, {
  missing: "STATUS_REPORT_NOT_FOUND",
  event: "projects.changed",
});
