import { setImmediate } from "node:timers/promises";
import { clamp } from "@shared/common/clamp";
import type {
  ReportChart,
  ReportDocument,
  ReportMetric,
  ReportTable,
  ReportTableColumn,
  ReportTone,
} from "@shared/company/report-document";
import { t } from "../../base/main-locale";
import { MARGIN, PdfPages } from "./pdf";

const ROW_HEIGHT = 20;
/** Small enough for a whole date to fit into the narrowest column. */
const CELL_PADDING = 4;
const BAR_ROW_HEIGHT = 18;
const METRICS_PER_ROW = 4;
const MIN_NUMERIC_WIDTH = 56;
const MAX_NUMERIC_WIDTH = 96;

const METRIC_HEIGHT = 48;
const GAP = 8;
const BAR_LABEL_WIDTH = 150;
const BAR_VALUE_WIDTH = 40;

const TONES = { success: "#1a7f4b", warning: "#b25e09", danger: "#c0362c" };
const REPORT_PDF_COLORS = {
  text: "#1f2328",
  muted: "#6b7280",
  line: "#e5e7eb",
  headFill: "#f3f4f6",
  barTrack: "#f1f3f5",
  bar: { neutral: "#475569", ...TONES } satisfies Record<ReportTone, string>,
  value: { neutral: "#1f2328", ...TONES } satisfies Record<ReportTone, string>,
};
const { text, muted } = REPORT_PDF_COLORS;

export function reportBarLength(value: number, largest: number, trackWidth: number): number {
  return value <= 0 || largest <= 0 ? 0 : Math.max(2, Math.round((value / largest) * trackWidth));
}

/** The first column holds the rows' names and gets the width that the figures leave. */
export function computeReportColumnWidths(columns: readonly ReportTableColumn[], total: number): number[] {
  const others = columns.length - 1;
  if (others < 1) {
    return columns.map(() => total);
  }
  const share = Math.floor((total * 0.55) / others);
  const width = clamp(share, MIN_NUMERIC_WIDTH, MAX_NUMERIC_WIDTH);
  return columns.map((_, index) => (index === 0 ? Math.max(width, total - others * width) : width));
}

const formatMoment = (moment: string) =>
  new Date(moment).toLocaleString(undefined, {
    year: "numeric",
    month: "short",
    day: "numeric",
    hour: "numeric",
    minute: "2-digit",
  });

/** Returns whether a new page was begun. */
function ensureSpace({ pdf }: PdfPages, height: number): boolean {
  if (pdf.y + height <= pdf.page.height - MARGIN) {
    return false;
  }
  pdf.addPage();
  pdf.y = MARGIN;
  return true;
}

function sectionTitle(pages: PdfPages, title: string): void {
  ensureSpace(pages, 40);
  pages.pdf.moveDown(0.8);
  pages.paragraph(title, { size: 12, bold: true, color: text });
  pages.pdf.moveDown(0.4);
}

function drawMetrics(pages: PdfPages, metrics: readonly ReportMetric[]): void {
  const { pdf } = pages;
  const width = (pages.contentWidth - (METRICS_PER_ROW - 1) * GAP) / METRICS_PER_ROW;
  let top = 0;
  metrics.forEach(({ label, value, tone }, index) => {
    const column = index % METRICS_PER_ROW;
    if (column === 0) {
      ensureSpace(pages, METRIC_HEIGHT + GAP);
      top = pdf.y;
    }
    const left = MARGIN + column * (width + GAP);
    const inside = { x: left + 10, width: width - 20 };
    pdf.roundedRect(left, top, width, METRIC_HEIGHT, 6).lineWidth(0.75).stroke(REPORT_PDF_COLORS.line);
    pages.line(label, { size: 8, color: muted }, { ...inside, y: top + 9 });
    pages.line(value, { size: 16, bold: true, color: REPORT_PDF_COLORS.value[tone] }, { ...inside, y: top + 22 });
    pdf.y = top + METRIC_HEIGHT + GAP;
  });
}

function drawChart(pages: PdfPages, { title, bars }: ReportChart): void {
  const { pdf } = pages;
  sectionTitle(pages, title);
  const trackWidth = pages.contentWidth - BAR_LABEL_WIDTH - BAR_VALUE_WIDTH - 2 * GAP;
  const largest = Math.max(...bars.map(({ value }) => value));
  const left = MARGIN + BAR_LABEL_WIDTH;
  for (const { label, value, tone } of bars) {
    ensureSpace(pages, BAR_ROW_HEIGHT);
    const top = pdf.y;
    const style = { size: 9, color: text };
    pages.line(label, style, { x: MARGIN, y: top + 3, width: BAR_LABEL_WIDTH - GAP });
    pdf.rect(left, top + 4, trackWidth, 9).fill(REPORT_PDF_COLORS.barTrack);
    const length = reportBarLength(value, largest, trackWidth);
    if (length > 0) {
      pdf.rect(left, top + 4, length, 9).fill(REPORT_PDF_COLORS.bar[tone]);
    }
    const end = { x: left + trackWidth + GAP, y: top + 3, width: BAR_VALUE_WIDTH, align: "right" } as const;
    pages.line(String(value), style, end);
    pdf.y = top + BAR_ROW_HEIGHT;
  }
}

async function drawTable(pages: PdfPages, { title, columns, rows }: ReportTable): Promise<void> {
  const { pdf } = pages;
  const widths = computeReportColumnWidths(columns, pages.contentWidth);

  function drawRow(cells: readonly string[], head: boolean): void {
    const top = pdf.y;
    if (head) {
      pdf.rect(MARGIN, top, pages.contentWidth, ROW_HEIGHT).fill(REPORT_PDF_COLORS.headFill);
    }
    const style = head ? { size: 8, bold: true, color: muted } : { size: 9, color: text };
    let left = MARGIN;
    columns.forEach(({ align }, index) => {
      const width = widths[index] ?? 0;
      const place = { x: left + CELL_PADDING, y: top + 6, width: width - 2 * CELL_PADDING };
      pages.line(cells[index] ?? "", style, { ...place, align: align === "end" ? "right" : "left" });
      left += width;
    });
    const bottom = top + ROW_HEIGHT;
    pdf.moveTo(MARGIN, bottom).lineTo(MARGIN + pages.contentWidth, bottom);
    pdf.lineWidth(0.5).stroke(REPORT_PDF_COLORS.line);
    pdf.y = bottom;
  }

  const drawHead = () =>
    drawRow(
      columns.map(({ label }) => label),
      true,
    );
  sectionTitle(pages, title);
  drawHead();
  for (const { cells } of rows) {
    if (ensureSpace(pages, ROW_HEIGHT)) {
      // Give other work a turn: a table may fill hundreds of pages.
      await setImmediate();
      drawHead();
    }
    drawRow(
      columns.map(({ key }) => String(cells[key] ?? "")),
      false,
    );
  }
  if (rows.length === 0) {
    const place = { x: MARGIN + CELL_PADDING, y: pdf.y + 6, width: pages.contentWidth - 2 * CELL_PADDING };
    pages.line(t("Nothing in this range."), { size: 9, color: muted }, place);
  }
}

export async function buildReportPdf(report: ReportDocument): Promise<Uint8Array> {
  const { title, subtitle, generatedAt, metrics, charts, tables, notes } = report;
  const generated = t("Generated {{when}}", { when: formatMoment(generatedAt) });
  const content = JSON.stringify(report) + generated + t("Nothing in this range.");
  const pages = await PdfPages.open({ size: "A4", info: { Title: title } }, content);
  const { pdf } = pages;

  pages.paragraph(title, { size: 18, bold: true, color: text });
  pdf.moveDown(0.2);
  pages.paragraph(subtitle, { size: 10, color: muted });
  pages.paragraph(generated, { size: 10, color: muted });
  if (metrics.length > 0) {
    pdf.moveDown(1);
    drawMetrics(pages, metrics);
  }
  for (const chart of charts.filter(({ bars }) => bars.length > 0)) {
    drawChart(pages, chart);
  }
  for (const table of tables) {
    await drawTable(pages, table);
  }
  if (notes.length > 0) {
    pdf.moveDown(1.2);
  }
  for (const note of notes) {
    ensureSpace(pages, 14);
    pages.paragraph(note, { size: 8, color: muted });
  }
  return pages.finish();
}
