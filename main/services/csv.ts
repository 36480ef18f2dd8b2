/** Texts that a spreadsheet would run as a formula. Titles and names come from other people, so these are escaped. */
const FORMULA = /^[=+\-@\t\r]/;

function escapeCsvCell(value: unknown): string {
  const text = value === null || value === undefined ? "" : String(value);
  const guarded = typeof value === "string" && FORMULA.test(text) ? `'${text}` : text;
  return /[",\n\r]/.test(guarded) ? `"${guarded.replaceAll('"', '""')}"` : guarded;
}

export const toCsvRow = (cells: readonly unknown[]): string => cells.map(escapeCsvCell).join(",");
