export const largestValue = (bars: readonly { value: number }[]): number =>
  Math.max(0, ...bars.map(({ value }) => value));

/** The value as a whole percentage of `max`. Values above 0 get at least `least`, so that they stay visible. */
export const barPercent = (value: number, max: number, least: number): number =>
  value > 0 && max > 0 ? Math.max(least, Math.round((value / max) * 100)) : 0;

/** The step between labelled columns that keeps their labels apart. */
export const trendLabelEvery = (count: number): number => (count <= 8 ? 1 : Math.ceil(count / 6));
