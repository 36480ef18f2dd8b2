import type { NamesOf } from "../requests";

export const trelloNames: NamesOf<"trello"> = {
  getStatus: true,
  connect: true,
  cancelConnect: true,
  disconnect: true,
  listBoards: true,
  getBoardSchema: true,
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
