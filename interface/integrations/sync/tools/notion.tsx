import {
  NOTION_BINDING_MAX,
  NOTION_IMPORT_MAX_ROWS,
  type NotionBinding,
  type NotionConflict,
  type NotionConnection,
  type NotionDataSourceSchema,
  type NotionMapping,
  notionMappingSchema,
} from "@shared/integrations/work-tools/notion";
import { createSyncData } from "../data";
import type { MappingModel } from "../mapping/draft";
import {
  draftFromNotionMapping,
  NOTION_FIELD_KEYS,
  type NotionMappingDraft,
  notionMappingFromDraft,
  validateNotionMappingDraft,
} from "../mapping/notion-draft";
import { NotionMappingEditor } from "../mapping/notion-editor";
import { NOTION_TEXTS } from "../texts";
import type { SyncRequests, SyncTool } from "../tool";
import { NotionIcon } from "./marks";
import { openMapping, toolRequests } from "./requests";

export const NOTION_MAPPING_MODEL: MappingModel<NotionDataSourceSchema, NotionMapping, NotionMappingDraft> = {
  record: notionMappingSchema,
  toDraft: draftFromNotionMapping,
  toMapping: notionMappingFromDraft,
  validate: validateNotionMappingDraft,
  rowsOf: () => NOTION_FIELD_KEYS,
  Editor: NotionMappingEditor,
};

const requests: SyncRequests = {
  ...toolRequests({
    name: "notion",
    bridge: () => window.notion,
    mapping: notionMappingSchema,
    accountName: ({ workspaceName }: NotionConnection) => workspaceName,
    sourceId: ({ dataSourceId }: NotionBinding) => dataSourceId,
    toSource: ({ id }) => ({ dataSourceId: id }),
    conflictUrl: ({ notionUrl }: NotionConflict) => notionUrl,
  }),
  async listSources(teamId, { cursor }) {
    const { databases, nextCursor } = await window.notion.listDatabases(teamId, cursor);
    return { items: databases.map(({ dataSourceId, ...database }) => ({ ...database, id: dataSourceId })), nextCursor };
  },
  async openSource(teamId, dataSourceId) {
    const { schema, suggestedMapping } = await window.notion.getDatabaseSchema(teamId, dataSourceId);
    return openMapping(NOTION_MAPPING_MODEL, schema, suggestedMapping);
  },
  async previewImport(teamId, bindingId) {
    const { skippedNoTitle, sample, ...preview } = await window.notion.previewImport(teamId, bindingId);
    const rows = sample.map(({ pageId, ...row }) => ({ ...row, id: pageId }));
    return { ...preview, skipped: skippedNoTitle, skippedNote: null, sample: rows };
  },
  runImport: (teamId, bindingId) => window.notion.runImport(teamId, bindingId),
  syncNow: (teamId, bindingId) => window.notion.syncNow(teamId, bindingId),
  resolveConflict: (teamId, { bindingId, linkId, keeps }) =>
    window.notion.resolveConflict(teamId, bindingId, linkId, keeps === "tool" ? "keep_notion" : "keep_tarnivex"),
};

export const notion: SyncTool = {
  id: "notion",
  service: "Notion",
  Icon: NotionIcon,
  texts: NOTION_TEXTS,
  bindingMax: NOTION_BINDING_MAX,
  importMax: NOTION_IMPORT_MAX_ROWS,
  requests,
  data: createSyncData(requests),
};
