import type { NamesOf } from "../requests";
import { workToolNames } from "./work-tool";

export const notionNames: NamesOf<"notion"> = {
  ...workToolNames,
  listDatabases: "service",
  getDatabaseSchema: "service",
};
