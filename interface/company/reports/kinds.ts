import { msg } from "@shared/i18n/msg";
import { buildApprovalsReport } from "./builders/approvals";
import { buildAutomationsReport } from "./builders/automations";
import { buildDepartmentsReport } from "./builders/departments";
import type { ReportBuilder } from "./builders/parts";
import { buildProjectHealthReport } from "./builders/project-health";
import { buildTaskThroughputReport } from "./builders/throughput";
import { buildWorkloadReport } from "./builders/workload";
import { COMPANY_SCOPE, type ReportConfig, type ReportScope, type ReportType } from "./config";
import { type ExtraReportSources, loadReportApprovals, loadReportAutomations } from "./sources";

interface ReportKind {
  label: string;
  scopes: readonly ReportScope["kind"][];
  /** Loads data that isn't part of the company's work. `from` is the start of the range. */
  load?: (rootTeamId: string, from: Date) => Promise<ExtraReportSources>;
  build: ReportBuilder;
}

const ALL_SCOPES = ["company", "department", "team", "project"] as const;

export const REPORT_TYPES: Readonly<Record<ReportType, ReportKind>> = {
  project_health: {
    label: msg("Project health"),
    scopes: ["company", "department", "team"],
    build: buildProjectHealthReport,
  },
  task_throughput: { label: msg("Tasks completed and overdue"), scopes: ALL_SCOPES, build: buildTaskThroughputReport },
  workload: { label: msg("Team workload"), scopes: ALL_SCOPES, build: buildWorkloadReport },
  approvals: { label: msg("Approvals"), scopes: ALL_SCOPES, load: loadReportApprovals, build: buildApprovalsReport },
  automations: {
    label: msg("Automation runs"),
    scopes: ["company"],
    load: loadReportAutomations,
    build: buildAutomationsReport,
  },
  departments: { label: msg("Department overview"), scopes: ["company"], build: buildDepartmentsReport },
};

export const reportTypeSupportsScope = (type: ReportType, kind: ReportScope["kind"]): boolean =>
  REPORT_TYPES[type].scopes.includes(kind);

export const withReportType = (config: ReportConfig, type: ReportType): ReportConfig => ({
  ...config,
  type,
  scope: reportTypeSupportsScope(type, config.scope.kind) ? config.scope : COMPANY_SCOPE,
});
