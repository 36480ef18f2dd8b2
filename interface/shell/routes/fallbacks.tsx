import type { ReactElement } from "react";
import { ArchivePageSkeleton } from "../../archive/skeletons";
import { CalendarPageSkeleton } from "../../calendar/skeletons";
import { resolveCompanyRouteFallback } from "../../company/skeletons";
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

/** The first match is used. */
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
  [/^\/home\/inbox/, () => <InboxPageSkeleton />],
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
  [/^\/home\/templates/, () => <TemplatesPageSkeleton />],
  [/^\/home\/settings/, () => <SettingsPageSkeleton />],
  [/^\/home\/notes/, () => <NotesPageSkeleton />],
  [/^\/home\/archive/, () => <ArchivePageSkeleton />],
  [/^\/home\/planning/, () => <WorkspacePageSkeleton label="Loading planning" />],
];

/** The placeholder for a page whose code is loading. */
export function resolveDashboardRouteFallback(pathname: string): ReactElement {
  return (
    resolveCompanyRouteFallback(pathname) ?? ROUTE_FALLBACKS.find(([test]) => test.test(pathname))?.[1]() ?? anyPage()
  );
}
