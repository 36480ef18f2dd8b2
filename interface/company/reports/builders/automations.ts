import { t } from "../../../base/i18n";
import { sortByText } from "../../sort-by-text";
import { isInReportRange, type ReportRange } from "../range";
import type { RuleHistory } from "../sources";
import {
  countMetric,
  hasBars,
  numberColumn,
  optionalMetric,
  type ReportBuilder,
  rankedChart,
  reportDateCell,
  sumOf,
} from "./parts";

function tallyAutomationRuns({ rule, runs }: RuleHistory, range: ReportRange) {
  const inRange = runs
    .filter(({ startedAt }) => isInReportRange(startedAt, range))
    .sort((one, other) => Date.parse(other.startedAt) - Date.parse(one.startedAt));
  const countOf = (wanted: RuleHistory["runs"][number]["status"]) =>
    inRange.filter(({ status }) => status === wanted).length;
  return {
    id: rule.id,
    name: rule.name,
    state: rule.enabled ? "On" : "Off",
    runs: inRange.length,
    succeeded: countOf("succeeded"),
    failed: countOf("failed"),
    skipped: countOf("skipped"),
    last: reportDateCell(inRange[0]?.startedAt),
  };
}

export const buildAutomationsReport: ReportBuilder = ({ automations }, { range }) => {
  const rows = sortByText(automations, ({ rule }) => rule.name)
    .map((history) => tallyAutomationRuns(history, range))
    .sort((one, other) => other.runs - one.runs);
  const [runs, succeeded] = [sumOf(rows, "runs"), sumOf(rows, "succeeded")];
  return {
    metrics: [
      countMetric("Active rules", automations.filter(({ rule }) => rule.enabled).length),
      countMetric("Runs", runs),
      countMetric("Succeeded", succeeded),
      countMetric("Failed", sumOf(rows, "failed"), "danger"),
      ...optionalMetric(t("Success rate"), runs > 0 && `${Math.round((succeeded * 100) / runs)}%`),
    ],
    charts: [
      rankedChart("Runs per rule", rows, "runs"),
      rankedChart("Failed runs per rule", rows, "failed", "danger"),
    ].filter(hasBars),
    tables: [
      {
        title: "Rules",
        columns: [
          { key: "name", label: t("Rule") },
          { key: "state", label: t("State") },
          numberColumn("runs", t("Runs")),
          numberColumn("succeeded", t("Succeeded")),
          numberColumn("failed", t("Failed")),
          numberColumn("skipped", t("Skipped")),
          { key: "last", label: t("Last run") },
        ],
        rows: rows.map(({ id, ...cells }) => ({ id, cells })),
      },
    ],
    notes: ["Run history goes back only as far as the company keeps automation runs."],
  };
};
