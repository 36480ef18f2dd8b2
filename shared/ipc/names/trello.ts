import type { NamesOf } from "../requests";

export const trelloNames: NamesOf<"trello"> = {};
