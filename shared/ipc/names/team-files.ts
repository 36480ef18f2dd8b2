import type { NamesOf } from "../requests";

export const teamFilesNames: NamesOf<"teamFiles"> = {
  list: "service",
  get: "service",
  update: "service",
  delete: "service",
  upload: "main",
  download: "main",
  fetchBytes: "main",
};
