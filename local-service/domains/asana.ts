import { asanaAccountApi, asanaApi, asanaTeamAccountApi } from "@shared/api/asana";
import { id } from "@shared/common/fields";
import { asanaBindingSchema, asanaTeamConnectionSchema } from "@shared/integrations/work-tools/asana";
import { outsideAccounts } from "../outside/accounts";
import { NEW_BINDING, workTool } from "../outside/work-tool";
import { ASANA_ITEMS, ASANA_MAPPING, ASANA_PROJECT, ASANA_WORKSPACE } from "../outside/work-tool-content";
import { Records } from "../records";
import { refuse } from "../refusal";
import { serve } from "../routes";

const accounts = new Records("asana-accounts", asanaTeamConnectionSchema.extend({ id }), {
  missing: "ASANA_NOT_CONNECTED",
});
const bindings = new Records("asana-bindings", asanaBindingSchema, { missing: "ASANA_BINDING_NOT_FOUND" });

const account = outsideAccounts("asana", accounts, ({ username }) => ({
  asanaUserGid: "1200001",
  asanaUserName: username,
}));
const { isBound, preview, conflicts, ...tool } = workTool(bindings, ASANA_ITEMS, "ASANA_CONFLICT_NOT_FOUND");

const { projectGid, workspaceGid, name } = ASANA_PROJECT;

export const asanaRoutes = [
  ...serve(asanaApi, {
    ...tool,
    disconnect: account.disconnect,
    listWorkspaces: () => ({ workspaces: [ASANA_WORKSPACE] }),
    listProjects: (call) => ({
      projects:
        call.query.workspaceGid === workspaceGid ? [{ projectGid, workspaceGid, name, bound: isBound(call) }] : [],
    }),
    getProjectSchema: ({ path }) =>
      path.projectGid === projectGid
        ? { schema: ASANA_PROJECT, suggestedMapping: ASANA_MAPPING }
        : refuse(404, "ASANA_PROJECT_NOT_ACCESSIBLE"),
    createBinding(call) {
      if (call.body.projectGid !== projectGid) {
        return refuse(404, "ASANA_PROJECT_NOT_ACCESSIBLE");
      }
      return isBound(call) ? refuse(409, "ASANA_BINDING_DUPLICATE") : bindings.create(call, { ...NEW_BINDING, name });
    },
    previewImport(call) {
      const { sample, ...counts } = preview(call);
      const rows = sample.map(({ id: taskGid, ...row }) => ({ taskGid, ...row }));
      const skipped = { completed: 0, unmappedSection: 0, noTitle: 0 };
      return { ...counts, totalTasks: rows.length, skipped, sample: rows };
    },
    listConflicts: (call) => ({
      conflicts: conflicts(call, call.query.bindingId).map(({ itemId, theirs, ...conflict }) => ({
        ...conflict,
        taskGid: itemId,
        taskUrl: `https://app.asana.com/0/${projectGid}/${itemId}`,
        asana: theirs,
      })),
    }),
  }),
  ...serve(asanaAccountApi, account),
  ...serve(asanaTeamAccountApi, account),
];
