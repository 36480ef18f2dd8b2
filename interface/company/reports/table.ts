export const REPORT_PREVIEW_ROW_LIMIT = 100;

/** Use "end" for numbers. */
type Align = "start" | "end" | undefined;

export const previewRows = <Row>(rows: readonly Row[]): { visible: Row[]; hidden: number } => ({
  visible: rows.slice(0, REPORT_PREVIEW_ROW_LIMIT),
  hidden: Math.max(0, rows.length - REPORT_PREVIEW_ROW_LIMIT),
});

/** The column's width in the grid. The first column names the row. Columns with text are wide enough for a date. */
export const reportColumnWidth = (align: Align, index: number): string =>
  index === 0 ? "minmax(112px, 2fr)" : align === "end" ? "minmax(64px, 88px)" : "minmax(72px, 1fr)";
