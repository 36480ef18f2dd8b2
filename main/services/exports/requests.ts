import { exportPersonalDataOptionsSchema } from "@shared/account/data-export";
import { reportExportRequestSchema } from "@shared/company/report-document";
import { parseIpcPayload } from "../failure";
import { handleAuthIpc, handleRequests } from "../handle";
import type { ExportSource } from "./personal-data";

/** Code for exports is loaded with the first export. */
export function registerExportHandlers(source: ExportSource): void {
  handleRequests("auth", {
    exportPersonalData: (given) =>
      handleAuthIpc(async () => {
        const options = parseIpcPayload(exportPersonalDataOptionsSchema, given ?? {});
        const { runPersonalDataExport } = await import("./personal-data");
        return runPersonalDataExport(source, options);
      }),
  });
  handleRequests("reports", {
    export: (given) =>
      handleAuthIpc(async () => {
        const request = parseIpcPayload(reportExportRequestSchema, given);
        const { exportReport } = await import("./report");
        return exportReport(request);
      }),
  });
}
