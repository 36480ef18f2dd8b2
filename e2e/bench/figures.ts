/** The value that this share of all values doesn't exceed. */
export const percentile = (values: number[], share: number): number =>
  [...values].sort((a, b) => a - b)[Math.ceil(values.length * share) - 1] ?? Number.NaN;

export const median = (values: number[]): number => percentile(values, 0.5);

export const ratio = (value: number, base: number): string => `${(value / base).toFixed(2)} ×`;
