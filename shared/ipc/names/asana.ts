import type { NamesOf } from "../requests";
import { workToolNames } from "./work-tool";

export const asanaNames: NamesOf<"asana"> = {
  ...workToolNames,
  listWorkspaces: true,
  listProjects: true,
  getProjectSchema: true,
};
