import { trelloAccountApi, trelloApi, trelloTeamAccountApi } from "@shared/api/trello";
import { id } from "@shared/common/fields";
import { trelloBindingSchema, trelloTeamConnectionSchema } from "@shared/integrations/work-tools/trello";
import { outsideAccounts } from "../outside/accounts";
import { NEW_BINDING, workTool } from "../outside/work-tool";
import { TRELLO_BOARD, TRELLO_ITEMS, TRELLO_MAPPING } from "../outside/work-tool-content";
import { Records } from "../records";
import { refuse } from "../refusal";
import { serve } from "../routes";

const accounts = new Records("trello-accounts", trelloTeamConnectionSchema.extend({ id }), {
  missing: "TRELLO_NOT_CONNECTED",
});
export const trelloBindings = new Records("trello-bindings", trelloBindingSchema, {
  missing: "TRELLO_BINDING_NOT_FOUND",
});

export const trelloAccount = outsideAccounts("trello", accounts, ({ username }) => ({
  memberId: `trello-${username}`,
  memberName: username,
}));
export const trello = workTool(trelloBindings, TRELLO_ITEMS, "TRELLO_CONFLICT_NOT_FOUND");
const { isBound, preview, conflicts, ...tool } = trello;

const { boardId, name } = TRELLO_BOARD;

export const trelloRoutes = [
  ...serve(trelloApi, {
    ...tool,
    disconnect: trelloAccount.disconnect,
    listBoards: (call) => ({ boards: [{ boardId, name, bound: isBound(call) }] }),
    getBoardSchema: ({ path }) =>
      path.boardId === boardId
        ? { schema: TRELLO_BOARD, suggestedMapping: TRELLO_MAPPING }
        : refuse(404, "TRELLO_BOARD_NOT_ACCESSIBLE"),
    createBinding(call) {
      if (call.body.boardId !== boardId) {
        return refuse(404, "TRELLO_BOARD_NOT_ACCESSIBLE");
      }
      return isBound(call)
        ? refuse(409, "TRELLO_BINDING_DUPLICATE")
        : trelloBindings.create(call, { ...NEW_BINDING, name });
    },
    previewImport(call) {
      const { sample, ...counts } = preview(call);
      const rows = sample.map(({ id: cardId, ...row }) => ({ cardId, ...row }));
      const skipped = { archived: 0, unmappedList: 0, noTitle: 0 };
      return { ...counts, totalCards: rows.length, skipped, sample: rows };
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
