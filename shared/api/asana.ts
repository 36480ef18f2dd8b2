import { z } from "zod";
import { id } from "../common/fields";
import {
  asanaConflictResolveResponseSchema,
  asanaConflictsResponseSchema,
  asanaImportOptionsSchema,
  asanaProjectSchemaResponseSchema,
  asanaProjectsResponseSchema,
  asanaRecords,
  asanaWorkspacesResponseSchema,
  resolveAsanaConflictRequestSchema,
} from "../integrations/work-tools/asana";
import { domain, op } from "./operation";
import { workToolAccounts, workToolOperations } from "./work-tool";

const { previewImport, runImport, ...common } = workToolOperations("asana", asanaRecords);
const options = { body: asanaImportOptionsSchema, checked: true } as const;

export const asanaApi = domain("asana", {
  ...common,
  previewImport: { ...previewImport, ...options },
  runImport: { ...runImport, ...options },
  listWorkspaces: op("GET /teams/:teamId?/integrations/asana/workspaces", { answer: asanaWorkspacesResponseSchema }),
  listProjects: op("GET /teams/:teamId?/integrations/asana/projects", {
    query: z.object({ workspaceGid: z.string() }),
    field: "workspaceGid",
    answer: asanaProjectsResponseSchema,
  }),
  getProjectSchema: op("GET /teams/:teamId?/integrations/asana/projects/:projectGid/schema", {
    answer: asanaProjectSchemaResponseSchema,
  }),
  /** Lists the conflicts of one binding, or of all bindings. */
  listConflicts: op("GET /teams/:teamId?/integrations/asana/conflicts", {
    query: z.object({ bindingId: id.optional() }),
    field: "bindingId",
    answer: asanaConflictsResponseSchema,
  }),
  resolveConflict: op("POST /teams/:teamId?/integrations/asana/conflicts/:linkId/resolve", {
    body: resolveAsanaConflictRequestSchema,
    field: "resolution",
    answer: asanaConflictResolveResponseSchema,
    checked: true,
    once: true,
  }),
});

const accounts = workToolAccounts("asana", asanaRecords);
export const asanaAccountApi = domain("asanaAccount", accounts.personal);
export const asanaTeamAccountApi = domain("asanaTeamAccount", accounts.team);
