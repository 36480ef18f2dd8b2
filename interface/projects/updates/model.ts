import type { ProjectStatusReport } from "@shared/productivity/project-status-reports";
import type { TeamMember } from "@shared/teams/members";
import { t } from "../../base/i18n";
import { addDays, startOfLocalDay } from "../../kit/dates/days";
import { formatMonthDay } from "../../kit/dates/format";
import { memberName } from "../model";

const HISTORY_LENGTH = 5;
const DEFAULT_PERIOD_DAYS = 7;

/** Without a report, the composer writes a new one. */
export interface ComposerTarget {
  report?: ProjectStatusReport;
}

export interface ReportPeriod {
  periodStart: string;
  periodEnd: string;
}

export const reportIsPublished = ({ status }: Pick<ProjectStatusReport, "status">): boolean => status !== "draft";

export const reportDate = ({ publishedAt, createdAt }: ProjectStatusReport): string => publishedAt ?? createdAt;

export const authorName = (members: readonly TeamMember[], { authorUserId }: ProjectStatusReport): string =>
  memberName(members, authorUserId) || t("Someone");

/** "Mar 5", as the user's language writes it. */
export const formatReportDay = (instant: string): string => formatMonthDay(new Date(instant));

export const periodLabel = (
  { periodStart, periodEnd }: Pick<ProjectStatusReport, keyof ReportPeriod>,
  format = formatReportDay,
): string => (periodStart && periodEnd ? `${format(periodStart)} to ${format(periodEnd)}` : "");

export const healthHistory = (published: readonly ProjectStatusReport[]): ProjectStatusReport[] =>
  published.toSorted((a, b) => Date.parse(reportDate(b)) - Date.parse(reportDate(a))).slice(0, HISTORY_LENGTH);

/** From the day after the last period until today, or one week if there is none. */
export function defaultReportPeriod(lastPeriodEnd: string | null | undefined, now: Date): ReportPeriod {
  const end = startOfLocalDay(now);
  const start = lastPeriodEnd
    ? addDays(startOfLocalDay(new Date(lastPeriodEnd)), 1)
    : addDays(end, 1 - DEFAULT_PERIOD_DAYS);
  return {
    periodStart: new Date(Math.min(start.getTime(), end.getTime())).toISOString(),
    periodEnd: end.toISOString(),
  };
}
