import { msg } from "@shared/i18n/msg";
import { t } from "../../base/i18n";
import { addDays, addMonths, dayKeyFromDate, startOfLocalDay } from "../../kit/dates/days";
import type { ReportConfig, ReportRangeInput } from "./config";
import { customRange, formatReportDay, lastDayOf, parseReportDayKey, type ReportRange } from "./range";

interface RangePreset {
  label: string;
  resolve: (now: Date, input: ReportRangeInput) => ReportRange | null;
}

const untilToday = (from: Date, now: Date): ReportRange => ({ from, to: startOfLocalDay(addDays(now, 1)) });
const lastDays = (days: number) => (now: Date) => untilToday(startOfLocalDay(addDays(now, 1 - days)), now);

export const REPORT_RANGE_PRESETS: Readonly<Record<ReportRangeInput["preset"], RangePreset>> = {
  last_7: { label: msg("Last 7 days"), resolve: lastDays(7) },
  last_30: { label: msg("Last 30 days"), resolve: lastDays(30) },
  last_90: { label: msg("Last 90 days"), resolve: lastDays(90) },
  this_month: { label: msg("This month"), resolve: (now) => untilToday(addMonths(now, 0), now) },
  last_month: { label: msg("Last month"), resolve: (now) => ({ from: addMonths(now, -1), to: addMonths(now, 0) }) },
  this_quarter: {
    label: msg("This quarter"),
    resolve: (now) => untilToday(addMonths(now, -(now.getMonth() % 3)), now),
  },
  custom: { label: msg("Custom range"), resolve: (_, { from = "", to = "" }) => customRange({ from, to }) },
};

/** Null if a custom range is incomplete. */
export const resolveReportRange = (input: ReportRangeInput, now: Date): ReportRange | null =>
  REPORT_RANGE_PRESETS[input.preset].resolve(now, input);

/** A custom range starts with the days of the previous period. */
export function withReportRangePreset(
  config: ReportConfig,
  preset: ReportRangeInput["preset"],
  now: Date,
): ReportConfig {
  if (preset !== "custom") {
    return { ...config, range: { preset } };
  }
  const shown = resolveReportRange(config.range, now);
  const days = shown ? { from: dayKeyFromDate(shown.from), to: dayKeyFromDate(lastDayOf(shown)) } : config.range;
  return { ...config, range: { ...days, preset } };
}

export function reportRangeInputLabel({ preset, from = "", to = "" }: ReportRangeInput): string {
  const [first, last] = [parseReportDayKey(from), parseReportDayKey(to)];
  return preset === "custom" && first && last
    ? `${formatReportDay(first)} – ${formatReportDay(last)}`
    : t(REPORT_RANGE_PRESETS[preset].label);
}
