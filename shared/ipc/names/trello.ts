import type { NamesOf } from "../requests";
import { workToolNames } from "./work-tool";

export const trelloNames: NamesOf<"trello"> = {
  ...workToolNames,
  listBoards: "service",
  getBoardSchema: "service",
};
