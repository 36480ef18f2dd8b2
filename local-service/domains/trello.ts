/*
 * Connects the generic work-tool logic to Trello's routes. Accounts, bindings and boards each have
 * their own collection, and workTool does the shared work of binding, previewing and finding
 * conflicts. The handlers here look up boards and rename the generic results to the fields of
 * Trello's API, such as itemId to cardId. The same account handlers serve both the personal and
 * the team account API.
 */
import { trelloAccountApi, trelloApi, trelloTeamAccountApi } from "@shared/api/trello";
import { id } from "@shared/common/fields";
import {
  TRELLO_BINDING_MAX,
  TRELLO_IMPORT_MAX_CARDS,
  trelloBindingSchema,
  trelloBoardSchemaSchema,
  trelloMappingSchema,
  trelloTeamConnectionSchema,
} from "@shared/integrations/work-tools/trello";
import { z } from "zod";
import { outsideAccounts } from "../outside/accounts";
import { NEW_BINDING, workTool } from "../outside/work-tool";
import { readCard } from "../outside/work-tool-items";
import { Records } from "../records";
import { refuse } from "../refusal";
import { serve } from "../routes";
import type { Service } from "../state";

const accounts = new Records("trello-accounts", trelloTeamConnectionSchema.extend({ id }), {
  missing: "TRELLO_NOT_CONNECTED",
});
export const trelloBindings = new Records("trello-bindings", trelloBindingSchema, {
  missing: "TRELLO_BINDING_NOT_FOUND",
});
export const trelloBoards = new Records(
  "trello-boards",
  trelloBoardSchemaSchema.extend({ id: z.string(), suggestedMapping: trelloMappingSchema.nullable() }),
  { missing: "TRELLO_BOARD_NOT_ACCESSIBLE" },
);

/**
 * Derives the member's id from the username, so the same username gives the same id on every
 * connection: "maja" becomes "trello-maja".
 */
export const trelloAccount = outsideAccounts("trello", accounts, ({ username }) => ({
  memberId: `trello-${username}`,
  memberName: username,
}));
export const trello = workTool({
  bindings: trelloBindings,
  // The board is what a binding is attached to, so its id identifies the source.
  sourceOf: ({ boardId }) => boardId,
  read: (item, { mapping }) => readCard(item, mapping),
  reasons: ["archived", "unmappedList", "noTitle"],
  importMax: TRELLO_IMPORT_MAX_CARDS,
  bindingMax: TRELLO_BINDING_MAX,
  errors: {
    conflictMissing: "TRELLO_CONFLICT_NOT_FOUND",
    duplicate: "TRELLO_BINDING_DUPLICATE",
    limit: "TRELLO_BINDING_LIMIT_REACHED",
  },
});
/**
 * Splits the tool: the named functions are called by handlers below or, like sync, kept off these
 * routes. What remains in tool is spread into the routes as it is, so a new function in workTool's
 * result would end up there too.
 */
const { sync: _, isBound, begin, forget, preview, conflicts, ...tool } = trello;

const findBoard = (service: Service, boardId: string) =>
  trelloBoards.find(service, boardId)?.record ?? refuse(404, "TRELLO_BOARD_NOT_ACCESSIBLE");

export const trelloRoutes = [
  ...serve(trelloApi, {
    ...tool,
    disconnect(call) {
      // The answer is kept while forget runs. If disconnecting is refused, forget isn't reached.
      const answer = trelloAccount.disconnect(call);
      forget(call);
      return answer;
    },
    listBoards: (call) => ({
      boards: trelloBoards
        .all(call.service)
        .map(({ record: { boardId, name } }) => ({ boardId, name, bound: isBound(call, boardId) })),
    }),
    getBoardSchema({ service, path }) {
      const { suggestedMapping, ...schema } = findBoard(service, path.boardId);
      return { schema, suggestedMapping };
    },
    createBinding(call) {
      // An unknown board is refused with 404 before begin runs. The binding's name comes from the
      // stored board, not from the request.
      const { boardId, name } = findBoard(call.service, call.body.boardId);
      return trelloBindings.create(begin(call, boardId), { ...NEW_BINDING, name });
    },
    previewImport(call) {
      const { total: totalCards, skipped, counts, sample } = preview(call);
      return {
        ...counts,
        totalCards,
        skipped: {
          archived: skipped("archived"),
          unmappedList: skipped("unmappedList"),
          noTitle: skipped("noTitle"),
        },
        sample: sample.map(({ id: cardId, ...row }) => ({ cardId, ...row })),
      };
    },
    listConflicts: (call) => ({
      conflicts: conflicts(call, call.query.bindingId).map(({ itemId, theirs, ...conflict }) => ({
        ...conflict,
        cardId: itemId,
        cardUrl: `https://trello.com/c/${itemId}`,
        trello: theirs,
      })),
    }),
  }),
  ...serve(trelloAccountApi, trelloAccount),
  ...serve(trelloTeamAccountApi, trelloAccount),
];
