import { z } from "zod";
import { id } from "../common/fields";
import {
  resolveTrelloConflictRequestSchema,
  trelloBoardSchemaResponseSchema,
  trelloBoardsResponseSchema,
  trelloConflictResolveResponseSchema,
  trelloConflictsResponseSchema,
  trelloRecords,
} from "../integrations/work-tools/trello";
import { domain, op } from "./operation";
import { workToolAccounts, workToolOperations } from "./work-tool";

export const trelloApi = domain("trello", {
  ...workToolOperations("trello", trelloRecords),
  listBoards: op("GET /teams/:teamId?/integrations/trello/boards", { answer: trelloBoardsResponseSchema }),
  getBoardSchema: op("GET /teams/:teamId?/integrations/trello/boards/:boardId/schema", {
    answer: trelloBoardSchemaResponseSchema,
  }),
  /** Lists the conflicts of one binding, or of all bindings. */
  listConflicts: op("GET /teams/:teamId?/integrations/trello/conflicts", {
    query: z.object({ bindingId: id.optional() }),
    field: "bindingId",
    answer: trelloConflictsResponseSchema,
  }),
  resolveConflict: op("POST /teams/:teamId?/integrations/trello/conflicts/:linkId/resolve", {
    body: resolveTrelloConflictRequestSchema,
    field: "resolution",
    answer: trelloConflictResolveResponseSchema,
    checked: true,
    once: true,
  }),
});

const accounts = workToolAccounts("trello", trelloRecords);
export const trelloAccountApi = domain("trelloAccount", accounts.personal);
export const trelloTeamAccountApi = domain("trelloTeamAccount", accounts.team);
