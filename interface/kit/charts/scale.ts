export const largestValue = (bars: readonly { value: number }[]): number =>
  Math.max(0, ...bars.map(({ value }) => value));

/** A whole percentage of `max`: 0 for nothing, else `least` or more, so that a small value still shows. */
export const barPercent = (value: number, max: number, least: number): number =>
  value > 0 && max > 0 ? Math.max(least, Math.round((value / max) * 100)) : 0;

/** The step between labelled columns that keeps their labels apart. */
export const trendLabelEvery = (count: number): number => (count <= 8 ? 1 : Math.ceil(count / 6));
