/*
 * Answers Asana requests from local records: connecting an account, listing and binding projects,
 * previewing and importing tasks, and showing conflicts. `outsideAccounts` and `workTool` do the
 * shared work; the code here supplies Asana's records, limits and error codes, and translates
 * general names such as `itemId` and `theirs` into those of the Asana API. A project is looked up
 * in `asanaProjects` before it is described or bound, so an unknown gid is refused before a
 * binding is made.
 */
import { asanaAccountApi, asanaApi, asanaTeamAccountApi } from "@shared/api/asana";
import { id } from "@shared/common/fields";
import {
  ASANA_BINDING_MAX,
  ASANA_IMPORT_MAX_TASKS,
  asanaBindingSchema,
  asanaMappingSchema,
  asanaProjectSchemaSchema,
  asanaTeamConnectionSchema,
} from "@shared/integrations/work-tools/asana";
import { z } from "zod";
import { outsideAccounts } from "../outside/accounts";
import { NEW_BINDING, workTool } from "../outside/work-tool";
import { readAsanaTask, type ToolItem } from "../outside/work-tool-items";
import { Records } from "../records";
import { refuse } from "../refusal";
import { serve } from "../routes";
import type { Service } from "../state";

const ASANA_WORKSPACES = [
  { gid: "1200100", name: "Harbour Cycles" },
  { gid: "1200101", name: "Old Harbour traders" },
];

const accounts = new Records("asana-accounts", asanaTeamConnectionSchema.extend({ id }), {
  missing: "ASANA_NOT_CONNECTED",
});
const bindings = new Records("asana-bindings", asanaBindingSchema, { missing: "ASANA_BINDING_NOT_FOUND" });
export const asanaProjects = new Records(
  "asana-projects",
  asanaProjectSchemaSchema.extend({ id: z.string(), suggestedMapping: asanaMappingSchema.nullable() }),
  { missing: "ASANA_PROJECT_NOT_ACCESSIBLE" },
);

/**
 * The user gid is the same for every connected account; only the name comes from the input.
 */
const account = outsideAccounts("asana", accounts, ({ username }) => ({
  asanaUserGid: "1200001",
  asanaUserName: username,
}));
const isOpen = ({ completed }: ToolItem) => !completed;
/**
 * The functions named here are kept out of `tool`, because `tool` is spread into the routes as a
 * set of handlers.
 */
const {
  sync: _,
  isBound,
  begin,
  forget,
  preview,
  conflicts,
  ...tool
} = workTool({
  bindings,
  sourceOf: ({ projectGid }) => projectGid,
  read: (item, { mapping }) => readAsanaTask(item, mapping),
  reasons: ["unmappedSection", "noTitle"],
  isWanted: isOpen,
  importMax: ASANA_IMPORT_MAX_TASKS,
  bindingMax: ASANA_BINDING_MAX,
  errors: {
    conflictMissing: "ASANA_CONFLICT_NOT_FOUND",
    duplicate: "ASANA_BINDING_DUPLICATE",
    limit: "ASANA_BINDING_LIMIT_REACHED",
  },
});

const findProject = (service: Service, projectGid: string) =>
  asanaProjects.find(service, projectGid)?.record ?? refuse(404, "ASANA_PROJECT_NOT_ACCESSIBLE");

/**
 * Gives the test that preview and import share, so both choose the same tasks for the same
 * request.
 */
const wantedBy = ({ includeCompleted }: { includeCompleted: boolean }) => (includeCompleted ? () => true : isOpen);

export const asanaRoutes = [
  ...serve(asanaApi, {
    ...tool,
    // Stands after `...tool`, as do the handlers below, so that it wins over a handler of the same
    // name.
    disconnect(call) {
      const answer = account.disconnect(call);
      // Runs only once the account is disconnected: a refusal above leaves what `forget` would
      // clear untouched.
      forget(call);
      return answer;
    },
    listWorkspaces: () => ({ workspaces: ASANA_WORKSPACES }),
    listProjects: (call) => ({
      projects: asanaProjects
        .all(call.service)
        .filter(({ record }) => record.workspaceGid === call.query.workspaceGid)
        .map(({ record: { projectGid, workspaceGid, name } }) => ({
          projectGid,
          workspaceGid,
          name,
          bound: isBound(call, projectGid),
        })),
    }),
    getProjectSchema({ service, path }) {
      // The suggestion is stored with the project but isn't part of its schema, so the two are
      // separated for the answer.
      const { suggestedMapping, ...schema } = findProject(service, path.projectGid);
      return { schema, suggestedMapping };
    },
    createBinding(call) {
      const { projectGid, name } = findProject(call.service, call.body.projectGid);
      // `begin` runs before the record is created, and its result is the call that `create`
      // receives.
      return bindings.create(begin(call, projectGid), { ...NEW_BINDING, name });
    },
    previewImport(call) {
      // `unwanted` can be reported as completed tasks because `wantedBy` turns tasks away for no
      // other reason. With `includeCompleted` it accepts every task.
      const { total: totalTasks, unwanted, skipped, counts, sample } = preview(call, wantedBy(call.body));
      return {
        ...counts,
        totalTasks,
        skipped: { completed: unwanted, unmappedSection: skipped("unmappedSection"), noTitle: skipped("noTitle") },
        sample: sample.map(({ id: taskGid, ...row }) => ({ taskGid, ...row })),
      };
    },
    runImport: (call) => tool.runImport(call, wantedBy(call.body)),
    listConflicts: (call) => ({
      conflicts: conflicts(call, call.query.bindingId).map(({ itemId, theirs, ...conflict }) => ({
        ...conflict,
        taskGid: itemId,
        taskUrl: `https://app.asana.com/0/${conflict.bindingId}/${itemId}`,
        asana: theirs,
      })),
    }),
  }),
  ...serve(asanaAccountApi, account),
  ...serve(asanaTeamAccountApi, account),
];
