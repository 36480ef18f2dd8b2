import type { NamesOf } from "../requests";
import { workToolNames } from "./work-tool";

export const asanaNames: NamesOf<"asana"> = {
  ...workToolNames,
  listWorkspaces: "service",
  listProjects: "service",
  getProjectSchema: "service",
};
