import type { NamesOf } from "../requests";

export const notionNames: NamesOf<"notion"> = {
  getStatus: true,
  connect: true,
  cancelConnect: true,
  disconnect: true,
  listDatabases: true,
  getDatabaseSchema: true,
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
