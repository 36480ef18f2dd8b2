import { notionAccountApi, notionApi, notionTeamAccountApi } from "@shared/api/notion";
import { id } from "@shared/common/fields";
import {
  NOTION_BINDING_MAX,
  NOTION_IMPORT_MAX_ROWS,
  notionBindingSchema,
  notionDataSourceSchemaSchema,
  notionMappingSchema,
  notionTeamConnectionSchema,
} from "@shared/integrations/work-tools/notion";
import { z } from "zod";
import { outsideAccounts } from "../outside/accounts";
import { NEW_BINDING, workTool } from "../outside/work-tool";
import { readPage } from "../outside/work-tool-items";
import { Records } from "../records";
import { refuse } from "../refusal";
import { serve } from "../routes";
import type { Service } from "../state";

const PAGE_SIZE = 8;
export const NOTION_WORKSPACE = { workspaceId: "ws-harbour", workspaceName: "Harbour Cycles" };

const accounts = new Records("notion-accounts", notionTeamConnectionSchema.extend({ id }), {
  missing: "NOTION_NOT_CONNECTED",
});
export const notionBindings = new Records("notion-bindings", notionBindingSchema, {
  missing: "NOTION_BINDING_NOT_FOUND",
});
export const notionDatabases = new Records(
  "notion-databases",
  notionDataSourceSchemaSchema.extend({ id: z.string(), suggestedMapping: notionMappingSchema.nullable() }),
  { missing: "NOTION_DATABASE_NOT_ACCESSIBLE" },
);

export const notionAccount = outsideAccounts("notion", accounts, () => NOTION_WORKSPACE);
export const notion = workTool({
  bindings: notionBindings,
  sourceOf: ({ dataSourceId }) => dataSourceId,
  read: (item, { mapping }) => readPage(item, mapping),
  reasons: ["noTitle"],
  importMax: NOTION_IMPORT_MAX_ROWS,
  bindingMax: NOTION_BINDING_MAX,
  errors: {
    conflictMissing: "NOTION_CONFLICT_NOT_FOUND",
    duplicate: "NOTION_BINDING_DUPLICATE",
    limit: "NOTION_BINDING_LIMIT_REACHED",
  },
});
const { sync: _, isBound, begin, forget, preview, conflicts, ...tool } = notion;

const findDatabase = (service: Service, dataSourceId: string) =>
  notionDatabases.find(service, dataSourceId)?.record ?? refuse(404, "NOTION_DATABASE_NOT_ACCESSIBLE");

export const notionRoutes = [
  ...serve(notionApi, {
    ...tool,
    disconnect(call) {
      const answer = notionAccount.disconnect(call);
      forget(call);
      return answer;
    },
    listDatabases(call) {
      const start = Number(call.query.cursor ?? 0);
      const all = notionDatabases.all(call.service);
      const databases = all.slice(start, start + PAGE_SIZE).map(({ record: { databaseId, dataSourceId, name } }) => ({
        databaseId,
        dataSourceId,
        name,
        bound: isBound(call, dataSourceId),
      }));
      return { databases, nextCursor: start + PAGE_SIZE < all.length ? String(start + PAGE_SIZE) : null };
    },
    getDatabaseSchema({ service, path }) {
      const { suggestedMapping, ...schema } = findDatabase(service, path.dataSourceId);
      return { schema, suggestedMapping };
    },
    createBinding(call) {
      const { databaseId, dataSourceId, name } = findDatabase(call.service, call.body.dataSourceId);
      const { workspaceId } = NOTION_WORKSPACE;
      return notionBindings.create(begin(call, dataSourceId), { ...NEW_BINDING, name, workspaceId, databaseId });
    },
    previewImport(call) {
      const { total: totalRows, skipped, counts, sample } = preview(call);
      const rows = sample.map(({ id: pageId, ...row }) => ({ pageId, ...row }));
      return { ...counts, totalRows, skippedNoTitle: skipped("noTitle"), sample: rows };
    },
    listConflicts: (call) => ({
      conflicts: conflicts(call, call.path.bindingId).map(({ itemId, theirs, ...conflict }) => ({
        ...conflict,
        notionPageId: itemId,
        notionUrl: `https://www.notion.so/${itemId}`,
        notion: theirs,
      })),
    }),
  }),
  ...serve(notionAccountApi, notionAccount),
  ...serve(notionTeamAccountApi, notionAccount),
];
