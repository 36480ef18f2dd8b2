import type { NamesOf } from "../requests";

export const asanaNames: NamesOf<"asana"> = {
  getStatus: true,
  connect: true,
  cancelConnect: true,
  disconnect: true,
  listWorkspaces: true,
  listProjects: true,
  getProjectSchema: true,
  listBindings: true,
  createBinding: true,
  updateBinding: true,
  deleteBinding: true,
  previewImport: true,
  runImport: true,
  syncNow: true,
  listConflicts: true,
  resolveConflict: true,
};
