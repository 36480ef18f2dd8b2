import { msg } from "@shared/i18n/msg";
import { createScopedPreference } from "../../../data/scoped-storage";

export const CHART_TYPE_OPTIONS = [
  { value: "line", label: msg("Line") },
  { value: "bar", label: msg("Bar") },
  { value: "cumulative", label: msg("Total"), ariaLabel: "Running total" },
] as const;

export type CompletionChartType = (typeof CHART_TYPE_OPTIONS)[number]["value"];

const parseCompletionChartType = (raw: string | null): CompletionChartType =>
  CHART_TYPE_OPTIONS.find(({ value }) => value === raw)?.value ?? "line";

export const completionChartType = createScopedPreference(
  "tarnivex:insights-trend-chart-type",
  parseCompletionChartType,
  String,
);
