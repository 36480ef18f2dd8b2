export const REPORT_PREVIEW_ROW_LIMIT = 100;

/** "end" is for numbers. */
type Align = "start" | "end" | undefined;

export const previewRows = <Row>(rows: readonly Row[]): { visible: Row[]; hidden: number } => ({
  visible: rows.slice(0, REPORT_PREVIEW_ROW_LIMIT),
  hidden: Math.max(0, rows.length - REPORT_PREVIEW_ROW_LIMIT),
});

const CELLS = {
  name: { track: "minmax(0, 2fr)", className: "report-cell--name clip" },
  number: { track: "minmax(64px, 88px)", className: "report-cell--number num" },
  caption: { track: "minmax(0, 1fr)", className: "report-cell--caption clip" },
};

const cellOf = (align: Align, index: number) => CELLS[index === 0 ? "name" : align === "end" ? "number" : "caption"];

/** The grid template of the table's head and rows. */
export const reportTableColumns = (columns: readonly { align?: Align }[]): string =>
  columns.map(({ align }, index) => cellOf(align, index).track).join(" ");

export const cellClass = (align: Align, index: number): string => cellOf(align, index).className;
