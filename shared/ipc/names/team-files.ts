import type { NamesOf } from "../requests";

export const teamFilesNames: NamesOf<"teamFiles"> = {
  list: true,
  get: true,
  update: true,
  delete: true,
  upload: true,
  download: true,
  fetchBytes: true,
};
