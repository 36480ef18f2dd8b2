/** The row numbers for groups of these sizes, counted across all groups. They determine the rows' widths. */
export function numberRows(sizes: readonly number[]): number[][] {
  let next = 0;
  return sizes.map((size) => Array.from({ length: size }, () => next++));
}
