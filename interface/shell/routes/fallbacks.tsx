import type { ComponentProps, ReactElement } from "react";
import { companyRouteRest } from "../../app/routes/table";
import { ArchivePageSkeleton } from "../../archive/skeletons";
import { CalendarPageSkeleton } from "../../calendar/skeletons";
import {
  CompanyHomePageSkeleton,
  CompanyListSkeleton,
  CompanyRouteSkeleton,
  ReportPreviewSkeleton,
} from "../../company/skeletons";
import { LibraryRouteSkeleton, type PageShell, RdGroupSkeleton } from "../../kit";
import { NotesPageSkeleton } from "../../notes/page/skeletons";
import { GoalsPageSkeleton } from "../../personal/goals/skeletons";
import { HabitsPageSkeleton } from "../../personal/habits/skeletons";
import { RecurringTasksPageSkeleton } from "../../personal/recurring/table";
import { ProjectDetailRouteSkeleton } from "../../projects/detail-skeleton";
import { ProjectsPageSkeleton } from "../../projects/table";
import { SettingsPageSkeleton } from "../../settings/skeleton";
import { TasksPageSkeleton } from "../../tasks/views/skeletons/page-skeleton";
import { TeamsListSkeleton } from "../../teams/hub/skeleton";
import { TeamDetailRouteSkeleton } from "../../teams/layout/page-skeleton";
import { DashboardHomeSkeleton } from "../../today/home/skeletons";
import { InsightsPageSkeleton } from "../../today/insights/skeletons";

/** The first that matches is taken. */
type Fallbacks = readonly (readonly [RegExp, () => ReactElement])[];

const WorkspacePageSkeleton = ({ label }: { label: string }) => (
  <LibraryRouteSkeleton label={label}>
    <RdGroupSkeleton rows={6} lead="icon" meta />
  </LibraryRouteSkeleton>
);

const anyPage = () => <WorkspacePageSkeleton label="Loading" />;

const ROUTE_FALLBACKS: Fallbacks = [
  [/^\/home\/?$/, () => <DashboardHomeSkeleton />],
  [/^\/home\/insights/, () => <InsightsPageSkeleton />],
  [/^\/home\/tasks/, () => <TasksPageSkeleton />],
  [/^\/home\/calendar/, () => <CalendarPageSkeleton />],
  [/^\/home\/teams\/?$/, () => <TeamsListSkeleton />],
  [/^\/home\/teams\/discover/, () => <TeamsListSkeleton variant="discover" />],
  [/^\/home\/teams\/(?!(inbox|insights)$)[^/]+$/, () => <TeamDetailRouteSkeleton />],
  [/^\/home\/projects\/[^/]+$/, () => <ProjectDetailRouteSkeleton />],
  [/^\/home\/projects/, () => <ProjectsPageSkeleton />],
  [/^\/home\/(habits|routines)/, () => <HabitsPageSkeleton />],
  [/^\/home\/goals/, () => <GoalsPageSkeleton />],
  [/^\/home\/recurring-tasks/, () => <RecurringTasksPageSkeleton />],
  [/^\/home\/settings/, () => <SettingsPageSkeleton />],
  [/^\/home\/notes/, () => <NotesPageSkeleton />],
  [/^\/home\/archive/, () => <ArchivePageSkeleton />],
  [/^\/home\/planning/, () => <WorkspacePageSkeleton label="Loading planning" />],
];

const listRoute =
  (title: string, tier: ComponentProps<typeof PageShell>["tier"], rows: number, tall = false) =>
  () => (
    <CompanyRouteSkeleton title={title} tier={tier}>
      <CompanyListSkeleton rows={rows} tall={tall} />
    </CompanyRouteSkeleton>
  );

const reports = () => (
  <CompanyRouteSkeleton title="Reports" tier="workspace">
    <ReportPreviewSkeleton />
  </CompanyRouteSkeleton>
);

/** By what follows the company's id. */
const COMPANY_FALLBACKS: Fallbacks = [
  [/^$/, () => <CompanyHomePageSkeleton />],
  [/^\/departments\/[^/]+$/, listRoute("Department", "workspace", 4)],
  [/^\/departments$/, listRoute("Departments", "workspace", 5)],
  [/^\/dashboards$/, listRoute("Dashboards", "workspace", 4)],
  [/^\/reports$/, reports],
  [/^\/approvals\/new$/, listRoute("New request", "focused", 3)],
  [/^\/approvals\/[^/]+$/, listRoute("Approval", "full", 3, true)],
  [/^\/approvals$/, listRoute("Approvals", "full", 4, true)],
  [/^\/automations\/new$/, listRoute("New automation", "workspace", 3)],
  [/^\/automations\/[^/]+$/, listRoute("Automation", "full", 3, true)],
  [/^\/automations$/, listRoute("Automations", "workspace", 4)],
  [/^\/templates$/, listRoute("Templates", "workspace", 4)],
  [/^\/admin(\/|$)/, listRoute("Company settings", "full", 4)],
];

/** The shape of the page at a path, for the time that its code takes. */
export function resolveDashboardRouteFallback(pathname: string): ReactElement {
  const rest = companyRouteRest(pathname);
  const fallbacks = rest === null ? ROUTE_FALLBACKS : COMPANY_FALLBACKS;
  return fallbacks.find(([test]) => test.test(rest ?? pathname))?.[1]() ?? anyPage();
}
