import type { NamesOf, Requests } from "../requests";

type WorkToolRequest = keyof Requests["asana"] & keyof Requests["notion"] & keyof Requests["trello"];

/** The requests that all work tools have. */
export const workToolNames: Pick<NamesOf<"asana">, WorkToolRequest> = {
  getStatus: "main",
  connect: "main",
  cancelConnect: "main",
  disconnect: "service",
  listBindings: "service",
  createBinding: "service",
  updateBinding: "service",
  deleteBinding: "service",
  previewImport: "service",
  runImport: "service",
  syncNow: "service",
  listConflicts: "service",
  resolveConflict: "service",
};
