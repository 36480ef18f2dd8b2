import {
  notionConflictResolveResponseSchema,
  notionConflictsResponseSchema,
  notionDatabasesQuerySchema,
  notionDatabasesResponseSchema,
  notionDataSourceSchemaResponseSchema,
  notionRecords,
  resolveNotionConflictRequestSchema,
} from "../integrations/work-tools/notion";
import { domain, op } from "./operation";
import { workToolAccounts, workToolOperations } from "./work-tool";

export const notionApi = domain("notion", {
  ...workToolOperations("notion", notionRecords),
  listDatabases: op("GET /teams/:teamId?/integrations/notion/databases", {
    query: notionDatabasesQuerySchema,
    field: "cursor",
    answer: notionDatabasesResponseSchema,
  }),
  getDatabaseSchema: op("GET /teams/:teamId?/integrations/notion/databases/:dataSourceId/schema", {
    answer: notionDataSourceSchemaResponseSchema,
  }),
  listConflicts: op("GET /teams/:teamId?/integrations/notion/bindings/:bindingId/conflicts", {
    answer: notionConflictsResponseSchema,
  }),
  resolveConflict: op("POST /teams/:teamId?/integrations/notion/bindings/:bindingId/conflicts/:linkId/resolve", {
    body: resolveNotionConflictRequestSchema,
    field: "resolution",
    answer: notionConflictResolveResponseSchema,
    checked: true,
    once: true,
  }),
});

const accounts = workToolAccounts("notion", notionRecords);
export const notionAccountApi = domain("notionAccount", accounts.personal);
export const notionTeamAccountApi = domain("notionTeamAccount", accounts.team);
