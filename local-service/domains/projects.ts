/*
 * Serves project requests, using the same functions for personal and team routes. Reads go to the
 * project records directly, while changes first reach the project with a permission check and then
 * write. The archive date follows from the status, and deleting a project also settles what
 * happens to its tasks.
 */
import { projectsApi } from "@shared/api/projects";
import type { Project, ProjectStatus } from "@shared/productivity/projects";
import { archivedAt } from "../listing";
import { type Call, type Caller, serve } from "../routes";
import { mayEditProject, mayLeadProject, projects } from "./project-records";
import { statusReportHandlers } from "./project-status-reports";
import { forgetDependencies } from "./task-dependencies";
import { tasks } from "./task-records";

const list = (call: Caller & { query: { status?: ProjectStatus | undefined } }) => ({
  projects: projects.list({ ...call, query: { ...call.query, archived: call.query.status === "archived" } }),
});

/**
 * A missing status is passed on as undefined, not as false, so an update that leaves the status
 * out differs from one that sets another status.
 */
const archiving = (status: ProjectStatus | undefined) => archivedAt(status && status === "archived");

type Operations = typeof projectsApi.operations;

/**
 * Archived projects count towards the position too, so with 4 projects of which 1 is archived, the
 * new one gets 4.
 */
export const createProject = (call: Caller & { body: Pick<Project, "title" | "color" | "status"> }) =>
  projects.create(call, {
    position: projects.list({ ...call, query: { includeArchived: true } }).length,
    ...archiving(call.body.status),
  });

const update = (call: Call<Operations["update"]>) =>
  projects.change(call.service, projects.reach(call, mayEditProject), { ...call.body, ...archiving(call.body.status) });

function remove(call: Call<Operations["delete"]>) {
  const { service, query } = call;
  const project = projects.reach(call, mayEditProject);
  for (const row of tasks.all(service).filter(({ record }) => record.projectId === project.record.id)) {
    // With cascade, the tasks go too, along with their dependencies. Without it they stay, but
    // must lose the id of a project that is about to disappear.
    if (query.cascade) {
      tasks.remove(service, row);
      forgetDependencies(service, row.record.id);
    } else {
      tasks.change(service, row, { projectId: null });
    }
  }
  projects.remove(service, project);
  return { message: "Deleted" };
}

export const projectRoutes = serve(projectsApi, {
  list,
  get: projects.get,
  create: createProject,
  update,
  delete: remove,
  listByTeam: list,
  getForTeam: projects.get,
  createForTeam: createProject,
  updateForTeam: update,
  deleteForTeam: remove,
  // Health needs mayLeadProject instead of mayEditProject, so a member who may rename a project
  // can still be refused here.
  updateHealth: (call) => projects.change(call.service, projects.reach(call, mayLeadProject), call.body),
  ...statusReportHandlers,
});
