import { english } from "@shared/i18n/msg";
import type { ReactElement } from "react";
import { findRoutePattern } from "../../app/routes/table";
import { resolveRouteDocumentTitle } from "../../app/routes/titles";
import { ArchivePageSkeleton } from "../../archive/skeletons";
import { CalendarPageSkeleton } from "../../calendar/skeletons";
import {
  CompanyHomePageSkeleton,
  type CompanyList,
  CompanyListPageSkeleton,
  CompanyReportsPageSkeleton,
} from "../../company/skeletons";
import { InboxPageSkeleton } from "../../inbox/page/skeletons";
import { LibraryRouteSkeleton } from "../../kit/library/library-skeletons";
import { RdGroupSkeleton } from "../../kit/rows/row-skeletons";
import { NotesPageSkeleton } from "../../notes/page/skeletons";
import { GoalsPageSkeleton } from "../../personal/goals/skeletons";
import { HabitsPageSkeleton } from "../../personal/habits/skeletons";
import { RecurringTasksPageSkeleton } from "../../personal/recurring/table";
import { TemplatesPageSkeleton } from "../../personal/templates/library/skeletons";
import { ProjectDetailRouteSkeleton } from "../../projects/detail-skeleton";
import { ProjectsPageSkeleton } from "../../projects/table";
import { SettingsPageSkeleton } from "../../settings/skeleton";
import { TasksPageSkeleton } from "../../tasks/views/skeletons/page-skeleton";
import { TeamsListSkeleton } from "../../teams/hub/skeleton";
import { TeamDetailRouteSkeleton } from "../../teams/layout/page-skeleton";
import { DashboardHomeSkeleton } from "../../today/home/skeletons";
import { InsightsPageSkeleton } from "../../today/insights/skeletons";
import { skeletonAt } from "./pages";

const WorkspacePageSkeleton = ({ label }: { label: string }) => (
  <LibraryRouteSkeleton label={label}>
    <RdGroupSkeleton rows={6} lead="icon" meta />
  </LibraryRouteSkeleton>
);

const SKELETONS = {
  plain: () => <WorkspacePageSkeleton label={english("Loading")} />,
  today: () => <DashboardHomeSkeleton />,
  insights: () => <InsightsPageSkeleton />,
  inbox: () => <InboxPageSkeleton />,
  tasks: () => <TasksPageSkeleton />,
  calendar: () => <CalendarPageSkeleton />,
  teams: () => <TeamsListSkeleton />,
  publicTeams: () => <TeamsListSkeleton variant="discover" />,
  team: () => <TeamDetailRouteSkeleton />,
  project: () => <ProjectDetailRouteSkeleton />,
  projects: () => <ProjectsPageSkeleton />,
  habits: () => <HabitsPageSkeleton />,
  goals: () => <GoalsPageSkeleton />,
  recurringTasks: () => <RecurringTasksPageSkeleton />,
  templates: () => <TemplatesPageSkeleton />,
  settings: () => <SettingsPageSkeleton />,
  notes: () => <NotesPageSkeleton />,
  archive: () => <ArchivePageSkeleton />,
  planning: () => <WorkspacePageSkeleton label={english("Loading planning")} />,
  company: () => <CompanyHomePageSkeleton />,
  companyReports: () => <CompanyReportsPageSkeleton />,
  department: () => <CompanyListPageSkeleton title={english("Department")} tier="workspace" rows={4} />,
} satisfies Record<string, () => ReactElement>;

/** Most company pages have a list under the page's title. */
export type PageSkeleton = keyof typeof SKELETONS | CompanyList;

/** The placeholder for a page whose code is loading. */
export function resolveDashboardRouteFallback(pathname: string): ReactElement {
  const pattern = findRoutePattern(pathname);
  const skeleton = pattern ? skeletonAt(pattern) : "plain";
  return typeof skeleton === "string" ? (
    SKELETONS[skeleton]()
  ) : (
    <CompanyListPageSkeleton title={resolveRouteDocumentTitle(pathname)} {...skeleton} />
  );
}
