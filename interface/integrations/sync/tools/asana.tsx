import { msg } from "@shared/i18n/msg";
import {
  ASANA_BINDING_MAX,
  ASANA_IMPORT_MAX_TASKS,
  type AsanaBinding,
  type AsanaConflict,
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
import { openMapping, toolRequests } from "./requests";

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

const requests: SyncRequests = {
  ...toolRequests({
    name: "asana",
    bridge: () => window.asana,
    mapping: asanaMappingSchema,
    accountName: ({ asanaUserName }: AsanaConnection) => asanaUserName,
    sourceId: ({ projectGid }: AsanaBinding) => projectGid,
    toSource: ({ id, workspaceId = "" }) => ({ workspaceGid: workspaceId, projectGid: id }),
    conflictUrl: ({ taskUrl }: AsanaConflict) => taskUrl,
  }),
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
