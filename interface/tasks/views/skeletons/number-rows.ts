/** For groups of these sizes, the numbers of their rows. They count on from group to group, and so do the widths. */
export function numberRows(sizes: readonly number[]): number[][] {
  let next = 0;
  return sizes.map((size) => Array.from({ length: size }, () => next++));
}
