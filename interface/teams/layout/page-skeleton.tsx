import { useSearchParams } from "react-router";
import { useTranslation } from "../../app/i18n";
import { EmbeddedSectionSkeleton, SkeletonRegion } from "../../kit";
import { TasksRouteSkeleton } from "../../tasks/views/skeletons/page-skeleton";
import { parseTeamDetailTab, parseTeamWorkSection, type TeamDetailTab, type TeamWorkSection } from "../tabs";
import { TeamDetailChromeLayout, TeamTabBody, TeamWorkLayout } from "./frames";
import {
  TeamChannelsSkeleton,
  TeamMembersSkeleton,
  TeamOverviewSkeleton,
  TeamRolesSkeleton,
  TeamVoiceSkeleton,
} from "./tab-skeletons";

interface TeamSkeletonProps {
  activeTab?: TeamDetailTab;
  workSection?: TeamWorkSection;
}

export function TeamDetailRouteSkeleton() {
  const [query] = useSearchParams();
  return (
    <TeamDetailSkeleton
      activeTab={parseTeamDetailTab(query.get("tab"))}
      workSection={parseTeamWorkSection(query.get("section"))}
    />
  );
}

export function TeamDetailSkeleton({ activeTab = "overview", workSection }: TeamSkeletonProps) {
  const { t } = useTranslation();
  const tab = <TeamDetailTabBodySkeleton activeTab={activeTab} workSection={workSection} bare={false} />;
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
  messages: () => <EmbeddedSectionSkeleton />,
};

export function TeamDetailTabBodySkeleton({
  activeTab = "overview",
  workSection,
  bare = true,
}: TeamSkeletonProps & { bare?: boolean }) {
  if (activeTab === "work") {
    return <TeamWorkLayout main={<TeamWorkSectionSkeleton section={workSection} />} />;
  }
  const Skeleton = TAB_SKELETONS[activeTab];
  return <Skeleton bare={bare} />;
}

export const TeamWorkSectionSkeleton = ({ section = "tasks" }: { section?: TeamWorkSection }) =>
  section === "tasks" ? <TasksRouteSkeleton fallback="board" /> : <EmbeddedSectionSkeleton />;
