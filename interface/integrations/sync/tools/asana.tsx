import { msg } from "@shared/i18n/msg";
import {
  ASANA_BINDING_MAX,
  ASANA_IMPORT_MAX_TASKS,
  type AsanaBinding,
  type AsanaConnection,
  type AsanaImportPreviewResponse,
  type AsanaMapping,
  type AsanaProjectSchema,
  asanaMappingSchema,
} from "@shared/integrations/work-tools/asana";
import { t } from "../../../base/i18n";
import { createSyncData } from "../data";
import {
  type ColumnMappingDraft,
  type ColumnSchema,
  columnMappingFromDraft,
  draftFromColumnMapping,
  validateColumnMappingDraft,
} from "../mapping/column-draft";
import { type ColumnEditorTexts, ColumnMappingEditor } from "../mapping/column-editor";
import type { MappingModel } from "../mapping/draft";
import { ASANA_TEXTS } from "../texts";
import type { SyncRequests, SyncTool } from "../tool";
import { AsanaIcon } from "./marks";
import { commonRequests, openMapping, toSyncBinding, toToolFields } from "./requests";

const EDITOR_TEXTS: ColumnEditorTexts = {
  group: msg("Project mapping"),
  column: msg("Asana section"),
  columnStatus: msg("Tarnivex status for section {{name}}"),
  noColumns: msg("This project has no sections."),
  label: msg("Asana tag"),
  labelUse: msg("What tag {{name}} is used for"),
  categoryName: msg("Tarnivex category for tag {{name}}"),
  dueDateHint: msg("Copy the Asana due date to the task."),
  completed: msg("Completed means done"),
  completedHint: msg("A task marked complete in Asana reads as done, whatever its section."),
};

export const ASANA_MAPPING_MODEL: MappingModel<ColumnSchema, AsanaMapping, ColumnMappingDraft> = {
  record: asanaMappingSchema,
  toDraft(mapping, schema) {
    if (!mapping) {
      return draftFromColumnMapping(null, schema);
    }
    const { sections: columns, priority, ...rest } = mapping;
    const levels = priority && { ...priority, fieldId: priority.fieldGid };
    return draftFromColumnMapping({ ...rest, columns, priority: levels }, schema);
  },
  toMapping(draft, schema) {
    const { columns: sections, priority, ...mapping } = columnMappingFromDraft(draft, schema);
    if (!priority?.fieldId) {
      return { ...mapping, sections, priority: null };
    }
    const { fieldId: fieldGid, ...levels } = priority;
    return { ...mapping, sections, priority: { ...levels, fieldGid } };
  },
  validate: (draft) => validateColumnMappingDraft(draft, ["sections", msg("Map at least one section to a status.")]),
  rowsOf: ({ labels, priorityFields }) => [
    "sections",
    ...(priorityFields.length > 0 ? ["priority"] : []),
    ...(labels.length > 0 ? ["category"] : []),
  ],
  Editor: (props) => <ColumnMappingEditor {...props} texts={EDITOR_TEXTS} columnsRow="sections" />,
};

const withId = <Item extends { gid: string }>({ gid, ...item }: Item) => ({ ...item, id: gid });

const toColumnSchema = ({ sections, tags, priorityFields }: AsanaProjectSchema): ColumnSchema => ({
  columns: sections.map(withId),
  labels: tags.map(withId),
  priorityFields: priorityFields.map((field) => ({ ...withId(field), options: field.options.map(withId) })),
});

function explainSkipped({ completed, unmappedSection, noTitle }: AsanaImportPreviewResponse["skipped"]) {
  const parts = [
    completed === 1 && t("1 completed"),
    completed > 1 && t("{{count}} completed", { count: completed }),
    unmappedSection > 0 && t("{{count}} in sections that are not mapped", { count: unmappedSection }),
    noTitle > 0 && t("{{count}} with no title", { count: noTitle }),
  ].filter(Boolean);
  return parts.length > 0 ? t("Skipped: {{parts}}.", { parts: parts.join(", ") }) : null;
}

const toAccount = ({ asanaUserName, ...connection }: AsanaConnection) => ({ ...connection, name: asanaUserName });
const toBinding = (binding: AsanaBinding) => toSyncBinding(binding, binding.projectGid);

const requests: SyncRequests = {
  ...commonRequests(() => window.asana),
  async getAccount(teamId) {
    const { connection } = await window.asana.getStatus(teamId);
    return connection && toAccount(connection);
  },
  connect: async (teamId) => toAccount(await window.asana.connect(teamId)),
  async listWorkspaces(teamId) {
    const { workspaces } = await window.asana.listWorkspaces(teamId);
    return { items: workspaces.map(withId), nextCursor: null };
  },
  async listSources(teamId, { workspaceId = "" }) {
    const { projects } = await window.asana.listProjects(teamId, workspaceId);
    const items = projects.map(({ projectGid, workspaceGid, ...project }) => ({
      ...project,
      id: projectGid,
      workspaceId: workspaceGid,
    }));
    return { items, nextCursor: null };
  },
  async openSource(teamId, projectGid) {
    const { schema, suggestedMapping } = await window.asana.getProjectSchema(teamId, projectGid);
    return openMapping(ASANA_MAPPING_MODEL, toColumnSchema(schema), suggestedMapping);
  },
  listBindings: async (teamId) => (await window.asana.listBindings(teamId)).bindings.map(toBinding),
  createBinding: async (teamId, { source, rules, mapping }) =>
    toBinding(
      await window.asana.createBinding(teamId, {
        ...toToolFields(rules, "asana_wins", asanaMappingSchema),
        workspaceGid: source.workspaceId ?? "",
        projectGid: source.id,
        mapping: asanaMappingSchema.parse(mapping),
      }),
    ),
  updateBinding: async (teamId, bindingId, change) =>
    toBinding(
      await window.asana.updateBinding(teamId, bindingId, toToolFields(change, "asana_wins", asanaMappingSchema)),
    ),
  async previewImport(teamId, bindingId, includeCompleted) {
    const answer = await window.asana.previewImport(teamId, bindingId, { includeCompleted });
    const { skipped, sample, ...preview } = answer;
    return {
      ...preview,
      skipped: skipped.completed + skipped.unmappedSection + skipped.noTitle,
      skippedNote: explainSkipped(skipped),
      sample: sample.map(({ taskGid, ...row }) => ({ ...row, id: taskGid })),
    };
  },
  runImport: (teamId, bindingId, includeCompleted) => window.asana.runImport(teamId, bindingId, { includeCompleted }),
  async syncNow(teamId, bindingId) {
    const { removed, ...result } = await window.asana.syncNow(teamId, bindingId);
    return { ...result, archived: removed };
  },
  async listConflicts(teamId, bindingId) {
    const { conflicts } = await window.asana.listConflicts(teamId, bindingId);
    return conflicts.map(({ asana: theirs, tarnivex, taskUrl, ...conflict }) => ({
      ...conflict,
      url: taskUrl,
      theirs,
      ours: tarnivex,
    }));
  },
  resolveConflict: (teamId, { linkId, keeps }) =>
    window.asana.resolveConflict(teamId, linkId, keeps === "tool" ? "keep_asana" : "keep_tarnivex"),
};

export const asana: SyncTool = {
  id: "asana",
  service: "Asana",
  Icon: AsanaIcon,
  texts: ASANA_TEXTS,
  bindingMax: ASANA_BINDING_MAX,
  importMax: ASANA_IMPORT_MAX_TASKS,
  asksForCompleted: true,
  requests,
  data: createSyncData(requests),
};
