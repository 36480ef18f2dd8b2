import { z } from "zod";
import { dateTime } from "../common/fields";

/** The colour of a value, on screen and in exported files. */
const reportToneSchema = z.enum(["neutral", "success", "warning", "danger"]);
export type ReportTone = z.infer<typeof reportToneSchema>;

const reportMetricSchema = z.object({
  label: z.string(),
  /** The text as it is shown. */
  value: z.string(),
  tone: reportToneSchema,
});
export type ReportMetric = z.infer<typeof reportMetricSchema>;

const reportBarSchema = z.object({ label: z.string(), value: z.number(), tone: reportToneSchema });
export type ReportBar = z.infer<typeof reportBarSchema>;

const reportChartSchema = z.object({
  title: z.string(),
  /** Marks values over time, which are drawn as columns. Without it, the values are a ranked list. */
  kind: z.literal("trend").optional(),
  bars: z.array(reportBarSchema),
});
export type ReportChart = z.infer<typeof reportChartSchema>;

const reportTableColumnSchema = z.object({
  key: z.string(),
  label: z.string(),
  align: z.literal("end").optional(),
});
export type ReportTableColumn = z.infer<typeof reportTableColumnSchema>;

const reportTableRowSchema = z.object({
  id: z.string().optional(),
  /** The values by column key. A missing key means an empty cell. */
  cells: z.record(z.string(), z.union([z.string(), z.number()])),
});
export type ReportTableRow = z.infer<typeof reportTableRowSchema>;

const reportTableSchema = z.object({
  title: z.string(),
  columns: z.array(reportTableColumnSchema),
  rows: z.array(reportTableRowSchema),
});
export type ReportTable = z.infer<typeof reportTableSchema>;

const reportDocumentSchema = z.object({
  title: z.string(),
  subtitle: z.string(),
  generatedAt: dateTime,
  metrics: z.array(reportMetricSchema),
  charts: z.array(reportChartSchema),
  tables: z.array(reportTableSchema),
  notes: z.array(z.string()),
});
export type ReportDocument = z.infer<typeof reportDocumentSchema>;

export const reportExportRequestSchema = z.object({
  format: z.enum(["pdf", "csv"]),
  /** Without the file extension. */
  fileName: z.string(),
  document: reportDocumentSchema,
});
export type ReportExportRequest = z.infer<typeof reportExportRequestSchema>;
