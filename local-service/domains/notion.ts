import { notionAccountApi, notionApi, notionTeamAccountApi } from "@shared/api/notion";
import { id } from "@shared/common/fields";
import { notionBindingSchema, notionTeamConnectionSchema } from "@shared/integrations/work-tools/notion";
import { outsideAccounts } from "../outside/accounts";
import { NEW_BINDING, workTool } from "../outside/work-tool";
import { NOTION_DATABASE, NOTION_ITEMS, NOTION_MAPPING, NOTION_WORKSPACE } from "../outside/work-tool-content";
import { Records } from "../records";
import { refuse } from "../refusal";
import { serve } from "../routes";

const accounts = new Records("notion-accounts", notionTeamConnectionSchema.extend({ id }), {
  missing: "NOTION_NOT_CONNECTED",
});
const bindings = new Records("notion-bindings", notionBindingSchema, { missing: "NOTION_BINDING_NOT_FOUND" });

const account = outsideAccounts("notion", accounts, () => NOTION_WORKSPACE);
const { isBound, preview, conflicts, ...tool } = workTool(bindings, NOTION_ITEMS, "NOTION_CONFLICT_NOT_FOUND");

const { databaseId, dataSourceId, name } = NOTION_DATABASE;

export const notionRoutes = [
  ...serve(notionApi, {
    ...tool,
    disconnect: account.disconnect,
    listDatabases: (call) => ({
      databases: [{ databaseId, dataSourceId, name, bound: isBound(call) }],
      nextCursor: null,
    }),
    getDatabaseSchema: ({ path }) =>
      path.dataSourceId === dataSourceId
        ? { schema: NOTION_DATABASE, suggestedMapping: NOTION_MAPPING }
        : refuse(404, "NOTION_DATABASE_NOT_ACCESSIBLE"),
    createBinding(call) {
      if (call.body.dataSourceId !== dataSourceId) {
        return refuse(404, "NOTION_DATABASE_NOT_ACCESSIBLE");
      }
      if (isBound(call)) {
        return refuse(409, "NOTION_BINDING_DUPLICATE");
      }
      return bindings.create(call, { ...NEW_BINDING, name, workspaceId: NOTION_WORKSPACE.workspaceId, databaseId });
    },
    previewImport(call) {
      const { sample, ...counts } = preview(call);
      const rows = sample.map(({ id: pageId, ...row }) => ({ pageId, ...row }));
      return { ...counts, totalRows: rows.length, skippedNoTitle: 0, sample: rows };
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
  ...serve(notionAccountApi, account),
  ...serve(notionTeamAccountApi, account),
];
