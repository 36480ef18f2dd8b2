import type { NamesOf } from "../requests";

export const diagnosticsNames: NamesOf<"diagnostics"> = {
  logRendererError: "main",
  getLogSummary: "main",
  getLogFileForUpload: "main",
};
