/*
 * Turns the tabs that the caller's role allows into panels and shows the active one. Each panel
 * comes from `TEAM_TABS` and has a skeleton as its fallback until its code is there.
 */
import { useSearchParams } from "react-router";
import { Panel } from "../../base/lazy-panel";
import { TeamTabBody } from "../../core/teams/layout/frames";
import { useTeamPage } from "../../core/teams/page-context";
import { parseTeamWorkSection, type TeamDetailTab, visibleTeamDetailTabs } from "../../core/teams/tabs";
import { Kept } from "../../kit/page/kept";
import { TeamDetailTabBodySkeleton, teamTasksSkeletonView } from "../layout/page-skeleton";
import { TEAM_TABS } from "./tabs-table";

/** Tabs that the user may no longer see are unmounted, others are only hidden. */
export function TeamDetailTabPanels() {
  const { activeTab, callerRole } = useTeamPage();
  return visibleTeamDetailTabs(callerRole).map((tab) => (
    <Kept key={tab} shown={tab === activeTab}>
      <TeamTabBody tab={tab}>
        <Panel panel={TEAM_TABS[tab].panel} fallback={<TabSkeleton tab={tab} />} />
      </TeamTabBody>
    </Kept>
  ));
}

function TabSkeleton({ tab }: { tab: TeamDetailTab }) {
  // The skeleton follows the address, so a link to a certain section or view of the work tab
  // already gets the matching outline.
  const [query] = useSearchParams();
  return (
    <TeamDetailTabBodySkeleton
      activeTab={tab}
      workSection={parseTeamWorkSection(query.get("section"))}
      tasksView={teamTasksSkeletonView(query.get("view"))}
      bare={false}
    />
  );
}
