import type { ChartBar } from "../../../kit/charts/bars";
import { largestValue, trendLabelEvery } from "../../../kit/charts/scale";

export const CHART_WIDTH = 720;
export const CHART_HEIGHT = 180;
export const PADDING_Y = 12;
export const BASELINE = CHART_HEIGHT - PADDING_Y;
const PADDING_X = 20;
const INNER_WIDTH = CHART_WIDTH - 2 * PADDING_X;
const MAX_BAR_WIDTH = 24;
const LAST_LABEL_PERCENT = 9;

export interface TrendPoint extends ChartBar {
  x: number;
  y: number;
}

export const scaleMaximum = (series: readonly ChartBar[]): number => Math.max(1, largestValue(series));

const stepOf = (total: number) => INNER_WIDTH / Math.max(1, total - 1);

export function buildTrendChartPoints(series: readonly ChartBar[]): TrendPoint[] {
  const max = scaleMaximum(series);
  return series.map((day, index) => ({
    ...day,
    x: PADDING_X + stepOf(series.length) * index,
    y: BASELINE - (day.value / max) * (BASELINE - PADDING_Y),
  }));
}

export const buildTrendPolyline = (points: readonly TrendPoint[]): string =>
  points.map(({ x, y }) => `${x},${y}`).join(" ");

export const buildTrendAreaPath = (points: readonly TrendPoint[]): string =>
  `M${PADDING_X},${BASELINE} L${buildTrendPolyline(points)} V${BASELINE} Z`;

/** A bar with rounded top corners, centred on its point. */
export function trendBarPath({ x, y }: TrendPoint, total: number): string {
  const half = Math.min(MAX_BAR_WIDTH, stepOf(total) * 0.6) / 2;
  const [left, right] = [x - half, x + half];
  const radius = Math.min(4, half, BASELINE - y);
  const top = `Q${left},${y} ${left + radius},${y} H${right - radius} Q${right},${y} ${right},${y + radius}`;
  return `M${left},${BASELINE} V${y + radius} ${top} V${BASELINE} Z`;
}

/** The area that belongs to a point, up to the middle between it and its neighbours. */
export function trendHitBand(index: number, total: number): { x: number; width: number } {
  const edge = (position: number) => PADDING_X + stepOf(total) * position;
  const x = index === 0 ? 0 : edge(index - 0.5);
  return { x, width: (index === total - 1 ? CHART_WIDTH : edge(index + 0.5)) - x };
}

/** The last day always has a label. Labels that would overlap it are left out. */
export const shouldShowTrendLabel = (index: number, total: number): boolean =>
  index === total - 1 ||
  (index % trendLabelEvery(total) === 0 && trendLabelOffsetPercent(index, total) <= 100 - LAST_LABEL_PERCENT);

export const trendLabelOffsetPercent = (index: number, total: number): number => (index / Math.max(1, total - 1)) * 100;
