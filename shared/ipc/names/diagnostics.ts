import type { NamesOf } from "../requests";

export const diagnosticsNames: NamesOf<"diagnostics"> = {
  logRendererError: true,
  getLogSummary: true,
  getLogFileForUpload: true,
};
