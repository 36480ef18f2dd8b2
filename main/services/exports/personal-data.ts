import type { ExportPersonalDataFormat, ExportPersonalDataOptions } from "@shared/account/data-export";
import type { UserProfile } from "@shared/account/profile";
import type { SavedFile } from "@shared/ipc/transfer-requests";
import type { ApiClientConfig } from "../../api/request";
import { saveFile } from "../save-dialog";
import { gatherExportData } from "./gather";
import { writeExport } from "./write-export";

export interface ExportSource {
  session: { me(): Promise<UserProfile>; exportPersonalDataBuffer(): Promise<Uint8Array> };
  config: ApiClientConfig;
}

const NAME_ENDS = { zip: ".zip", csv: "-csv.zip", pdf: ".pdf" };

const defaultFileName = (format: ExportPersonalDataFormat) =>
  `tarnivex-export-${new Date().toISOString().slice(0, 10)}${NAME_ENDS[format]}`;

async function render(source: ExportSource, format: ExportPersonalDataFormat): Promise<Uint8Array> {
  switch (format) {
    case "zip":
      return source.session.exportPersonalDataBuffer();
    case "csv": {
      const { buildCsvZip } = await import("./personal-data-csv");
      return buildCsvZip(await gatherExportData(source));
    }
    case "pdf": {
      const { buildPdfSummary } = await import("./personal-data-pdf");
      return buildPdfSummary(await gatherExportData(source));
    }
  }
}

export function runPersonalDataExport(
  source: ExportSource,
  { format = "zip", defaultFileName: name = defaultFileName(format) }: ExportPersonalDataOptions,
): Promise<SavedFile> {
  return saveFile(name, async (filePath) => writeExport(filePath, await render(source, format)));
}
