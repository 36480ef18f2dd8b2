import type { ReportDocument } from "@shared/company/report-document";
import { t } from "../../base/main-locale";
import { toCsvRow } from "../csv";

/** Separates the sections by empty lines. Leaves out charts and notes, which a spreadsheet can't use. */
export function reportToCsv({ title, subtitle, generatedAt, metrics, tables }: ReportDocument): string {
  const blocks: unknown[][][] = [[[title], [subtitle], [t("Generated"), generatedAt]]];
  if (metrics.length > 0) {
    blocks.push([[t("Metric"), t("Value")], ...metrics.map(({ label, value }) => [label, value])]);
  }
  for (const { title, columns, rows } of tables) {
    const head = columns.map(({ key, label }) => label || key);
    blocks.push([[title], head, ...rows.map(({ cells }) => columns.map(({ key }) => cells[key]))]);
  }
  return `${blocks.map((lines) => lines.map(toCsvRow).join("\n")).join("\n\n")}\n`;
}
