import type { NamesOf } from "../requests";

export const notionNames: NamesOf<"notion"> = {};
