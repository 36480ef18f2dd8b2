/** The smallest value that is at least as large as this share of the values, such as 0.95 of them. */
export const percentile = (values: number[], share: number): number =>
  [...values].sort((a, b) => a - b)[Math.ceil(values.length * share) - 1] ?? Number.NaN;

export const median = (values: number[]): number => percentile(values, 0.5);

export const ratio = (value: number, base: number): string => `${(value / base).toFixed(2)} ×`;

/** Prints one line for each row, under the names of the columns that all rows have. */
export function printTable(title: string, rows: Record<string, Record<string, string | number>>): void {
  const columns = Object.keys(Object.values(rows)[0] ?? {});
  const lines = [
    [title, ...columns],
    ...Object.entries(rows).map(([name, row]) => [`  ${name}`, ...columns.map((column) => String(row[column]))]),
  ];
  const width = (column: number) => Math.max(...lines.map((cells) => cells[column]?.length ?? 0));
  const write = (cells: string[]) =>
    cells.map((cell, column) => (column === 0 ? cell.padEnd(width(0)) : cell.padStart(width(column)))).join("   ");
  console.log(`\n${lines.map(write).join("\n")}\n`);
}
