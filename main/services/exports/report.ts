import type { ReportDocument, ReportExportRequest } from "@shared/company/report-document";
import type { SavedFile } from "@shared/ipc/transfer-requests";
import { t } from "../../base/main-locale";
import { saveFile } from "../save-dialog";
import { reportToCsv } from "./report-csv";
import { writeExport } from "./write-export";

function sanitizeReportFileName(name: string): string {
  const cleaned = name
    .replace(/[<>:"/\\|?*]/g, "")
    .replace(/[^ -~]/g, "")
    .replace(/\s+/g, "-")
    .replace(/-+/g, "-")
    .replace(/^[-.]+|[-.]+$/g, "");
  return cleaned || "tarnivex-report";
}

async function renderReportFile(format: ReportExportRequest["format"], document: ReportDocument): Promise<Uint8Array> {
  if (format === "csv") {
    // Without a byte order mark, spreadsheets misread the encoding.
    return Buffer.from(`\uFEFF${reportToCsv(document)}`);
  }
  const { buildReportPdf } = await import("./report-pdf");
  return buildReportPdf(document);
}

export function exportReport({ format, fileName, document }: ReportExportRequest): Promise<SavedFile> {
  const name = format === "csv" ? t("CSV spreadsheet") : t("PDF document");
  return saveFile(
    `${sanitizeReportFileName(fileName)}.${format}`,
    async (filePath) => writeExport(filePath, await renderReportFile(format, document)),
    [{ name, extensions: [format] }],
  );
}
