import { useSearchParams } from "react-router";
import { useTranslation } from "../../base/i18n";
import { TeamVoiceSkeleton } from "../../calls/skeleton";
import { TeamDetailChromeLayout, TeamTabBody, TeamWorkLayout } from "../../core/teams/layout/frames";
import {
  parseTeamDetailTab,
  parseTeamWorkSection,
  type TeamDetailTab,
  type TeamWorkSection,
} from "../../core/teams/tabs";
import { EmbeddedSectionSkeleton, SkeletonRegion } from "../../kit/states/skeleton";
import { TeamMessagesSkeleton } from "../../messaging/skeleton";
import type { TaskView } from "../../tasks/model/constants";
import { resolveUrlView } from "../../tasks/page/address";
import { TasksPageSkeleton } from "../../tasks/views/skeletons/page-skeleton";
import { TeamChannelsSkeleton, TeamMembersSkeleton, TeamOverviewSkeleton, TeamRolesSkeleton } from "./tab-skeletons";

interface TeamSkeletonProps {
  activeTab?: TeamDetailTab;
  workSection?: TeamWorkSection;
  tasksView?: TaskView;
}

export const teamTasksSkeletonView = (view: string | null | undefined): TaskView =>
  view ? resolveUrlView(view, "team") : "board";

export function TeamDetailRouteSkeleton() {
  const [query] = useSearchParams();
  return (
    <TeamDetailSkeleton
      activeTab={parseTeamDetailTab(query.get("tab"))}
      workSection={parseTeamWorkSection(query.get("section"))}
      tasksView={teamTasksSkeletonView(query.get("view"))}
    />
  );
}

export function TeamDetailSkeleton({ activeTab = "overview", ...work }: TeamSkeletonProps) {
  const { t } = useTranslation();
  const tab = <TeamDetailTabBodySkeleton activeTab={activeTab} {...work} bare={false} />;
  return (
    <SkeletonRegion label={t("Loading team")} className="skeleton-region">
      <TeamDetailChromeLayout body={<TeamTabBody tab={activeTab}>{tab}</TeamTabBody>} />
    </SkeletonRegion>
  );
}

const TAB_SKELETONS = {
  overview: TeamOverviewSkeleton,
  voice: TeamVoiceSkeleton,
  members: TeamMembersSkeleton,
  roles: TeamRolesSkeleton,
  channels: TeamChannelsSkeleton,
  messages: TeamMessagesSkeleton,
};

export function TeamDetailTabBodySkeleton({
  activeTab = "overview",
  workSection,
  tasksView,
  bare = true,
}: TeamSkeletonProps & { bare?: boolean }) {
  if (activeTab === "work") {
    return <TeamWorkPanelSkeleton section={workSection} tasksView={tasksView} />;
  }
  const Skeleton = TAB_SKELETONS[activeTab];
  return <Skeleton bare={bare} />;
}

interface WorkSkeletonProps {
  section?: TeamWorkSection;
  tasksView?: TaskView;
}

export const TeamWorkPanelSkeleton = (work: WorkSkeletonProps) => (
  <TeamWorkLayout main={<TeamWorkSectionSkeleton {...work} />} />
);

export const TeamWorkSectionSkeleton = ({ section = "tasks", tasksView }: WorkSkeletonProps) =>
  section === "tasks" ? <TeamTasksShellSkeleton view={tasksView} /> : <EmbeddedSectionSkeleton />;

export const TeamTasksShellSkeleton = ({ view = "board" }: { view?: TaskView }) => (
  <div className="tasks-route-skeleton">
    <TasksPageSkeleton view={view} />
  </div>
);
