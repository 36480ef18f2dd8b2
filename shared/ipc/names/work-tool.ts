import type { Requests } from "../requests";

type WorkToolRequest = keyof Requests["asana"] & keyof Requests["notion"] & keyof Requests["trello"];

/** What every work tool answers. */
export const workToolNames: Readonly<Record<WorkToolRequest, true>> = {
  getStatus: true,
  connect: true,
  cancelConnect: true,
  disconnect: true,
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
