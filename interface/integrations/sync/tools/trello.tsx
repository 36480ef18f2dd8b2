import { msg } from "@shared/i18n/msg";
import {
  TRELLO_BINDING_MAX,
  TRELLO_IMPORT_MAX_CARDS,
  type TrelloBinding,
  type TrelloBoardSchema,
  type TrelloConflict,
  type TrelloConnection,
  type TrelloMapping,
  trelloMappingSchema,
} from "@shared/integrations/work-tools/trello";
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
import { TRELLO_TEXTS } from "../texts";
import type { SyncRequests, SyncTool } from "../tool";
import { TrelloIcon } from "./marks";
import { openMapping, toolRequests } from "./requests";

const EDITOR_TEXTS: ColumnEditorTexts = {
  group: msg("Board mapping"),
  column: msg("Trello list"),
  columnStatus: msg("Tarnivex status for list {{name}}"),
  noColumns: msg("This board has no open lists."),
  label: msg("Trello label"),
  labelUse: msg("What label {{name}} is used for"),
  categoryName: msg("Tarnivex category for label {{name}}"),
  dueDateHint: msg("Copy the card due date to the task."),
  completed: msg("Due complete means done"),
  completedHint: msg("A card marked complete in Trello reads as done, whatever its list."),
};

export const TRELLO_MAPPING_MODEL: MappingModel<ColumnSchema, TrelloMapping, ColumnMappingDraft> = {
  record: trelloMappingSchema,
  toDraft(mapping, schema) {
    if (!mapping) {
      return draftFromColumnMapping(null, schema);
    }
    const { lists, dueCompleteDone, ...rest } = mapping;
    return draftFromColumnMapping({ ...rest, columns: lists, completedDone: dueCompleteDone }, schema);
  },
  toMapping(draft, schema) {
    const { columns, completedDone, ...mapping } = columnMappingFromDraft(draft, schema);
    return { ...mapping, lists: columns, dueCompleteDone: completedDone };
  },
  validate: (draft) => validateColumnMappingDraft(draft, ["lists", msg("Map at least one list to a status.")]),
  rowsOf: ({ labels }) => (labels.length > 0 ? ["lists", "priority", "category"] : ["lists"]),
  Editor: (props) => <ColumnMappingEditor {...props} texts={EDITOR_TEXTS} columnsRow="lists" labelsTellPriority />,
};

const toColumnSchema = ({ lists, labels }: TrelloBoardSchema): ColumnSchema => ({
  columns: lists,
  labels,
  priorityFields: [],
});

const requests: SyncRequests = {
  ...toolRequests({
    name: "trello",
    bridge: () => window.trello,
    mapping: trelloMappingSchema,
    accountName: ({ memberName }: TrelloConnection) => memberName,
    sourceId: ({ boardId }: TrelloBinding) => boardId,
    toSource: ({ id }) => ({ boardId: id }),
    conflictUrl: ({ cardUrl }: TrelloConflict) => cardUrl,
  }),
  async listSources(teamId) {
    const { boards } = await window.trello.listBoards(teamId);
    return { items: boards.map(({ boardId, ...board }) => ({ ...board, id: boardId })), nextCursor: null };
  },
  async openSource(teamId, boardId) {
    const { schema, suggestedMapping } = await window.trello.getBoardSchema(teamId, boardId);
    return openMapping(TRELLO_MAPPING_MODEL, toColumnSchema(schema), suggestedMapping);
  },
  async previewImport(teamId, bindingId) {
    const { skipped, sample, ...preview } = await window.trello.previewImport(teamId, bindingId);
    const rows = sample.map(({ cardId, ...row }) => ({ ...row, id: cardId }));
    const { archived, unmappedList, noTitle } = skipped;
    return { ...preview, skipped: archived + unmappedList + noTitle, skippedNote: null, sample: rows };
  },
  runImport: (teamId, bindingId) => window.trello.runImport(teamId, bindingId),
  syncNow: (teamId, bindingId) => window.trello.syncNow(teamId, bindingId),
  resolveConflict: (teamId, { linkId, keeps }) =>
    window.trello.resolveConflict(teamId, linkId, keeps === "tool" ? "keep_trello" : "keep_tarnivex"),
};

export const trello: SyncTool = {
  id: "trello",
  service: "Trello",
  Icon: TrelloIcon,
  texts: TRELLO_TEXTS,
  bindingMax: TRELLO_BINDING_MAX,
  importMax: TRELLO_IMPORT_MAX_CARDS,
  requests,
  data: createSyncData(requests),
};
