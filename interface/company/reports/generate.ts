import type { ReportDocument } from "@shared/company/report-document";
import type { Team } from "@shared/teams/teams";
import { t } from "../../base/i18n";
import { dayKeyFromDate } from "../../kit/dates/days";
import type { CompanyWork } from "../work/load";
import { findHiddenTeams, mapTeamsToScopes } from "../work/totals";
import { type ReportContext, UNASSIGNED } from "./builders/parts";
import type { ReportConfig } from "./config";
import { REPORT_TYPES } from "./kinds";
import { formatReportRangeLabel, type ReportRange } from "./range";
import { scopeCompanyWork } from "./scopes";
import type { ExtraReportSources } from "./sources";

export interface GeneratedReport {
  config: ReportConfig;
  /** Without its extension. */
  fileName: string;
  document: ReportDocument;
}

export interface CompanyReportInput extends ExtraReportSources {
  config: ReportConfig;
  /** The range of `config`, as of `now`. */
  range: ReportRange;
  now: Date;
  companyName: string;
  /** Undefined if the scope is the whole company. */
  scopeName?: string | undefined;
  work: Pick<CompanyWork, "teams" | "projects" | "tasks" | "refused">;
  departments: readonly Team[];
  nameFor: (userId: string) => string;
}

export function generateReport(input: CompanyReportInput): GeneratedReport {
  const { config, range, now, companyName, scopeName, work, departments } = input;
  const { approvals = [], automations = [], loadNotes = [] } = input;
  const { label, build } = REPORT_TYPES[config.type];
  const { projects, tasks, teams } = scopeCompanyWork(work, config.scope);
  const data = { scope: config.scope, projects, tasks, teams, departments, approvals, automations };
  const { notes = [], ...body } = build(data, buildReportContext(input));
  const title = t(label);
  return {
    config,
    fileName: [companyName, title, scopeName ?? "", dayKeyFromDate(now)].map(slug).filter(Boolean).join("-"),
    document: {
      title,
      subtitle: [companyName, scopeName, formatReportRangeLabel(range, now)].filter(Boolean).join(" · "),
      generatedAt: now.toISOString(),
      ...body,
      notes: [...loadNotes, ...notes],
    },
  };
}

function buildReportContext({
  now,
  range,
  companyName,
  work,
  departments,
  nameFor,
}: CompanyReportInput): ReportContext {
  const names = new Map<string | null | undefined, string>(work.teams.map(({ id, name }) => [id, name]));
  const departmentOf = mapTeamsToScopes(work.teams, departments);
  return {
    now,
    range,
    memberName: (userId) => (userId ? nameFor(userId) : UNASSIGNED.name),
    // The teams may lack the company's own.
    teamName: (teamId) => names.get(teamId) ?? companyName,
    departmentId: (teamId) => departmentOf.get(teamId),
    departmentName: (teamId) => names.get(departmentOf.get(teamId)) ?? "",
    hiddenTeams: findHiddenTeams(work),
  };
}

const slug = (text: string): string =>
  text
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, "-")
    .replace(/^-|-$/g, "");
