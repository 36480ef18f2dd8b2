import { asana } from "./tools/asana";
import { notion } from "./tools/notion";
import { trello } from "./tools/trello";

export const SYNC_TOOLS = [notion, trello, asana];
