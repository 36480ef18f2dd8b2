/*
 * Decides what the address of a team shows: a skeleton or a notice while there is no team, the
 * public preview without a role, and the tabs with one. `TeamDetail` keeps the open tab and the
 * state of the invite dialog above the data hook, because both determine what is loaded. Its
 * effects leave tabs that the role doesn't allow and teams that are gone.
 */
import { teamsHref } from "@shared/links/routes";
import { useEffect, useState } from "react";
import { useNavigate, useParams } from "react-router";
import { usePointedLinks } from "../../app/routes/pointed-links";
import { useTranslation } from "../../base/i18n";
import { TEAM_DETAIL_REFRESH_OVERLAY_OPTIONS } from "../../base/use-smooth-loading";
import { useTeams } from "../../core/teams/context";
import { visibleTeamDetailTabs } from "../../core/teams/tabs";
import { useTeamDetailTabs } from "../../core/teams/use-team-detail-tabs";
import { LoadingOverlay } from "../../kit/states/loading";
import { TeamDetailRouteSkeleton } from "../layout/page-skeleton";
import { type AddMemberMode, TeamDetailMemberContent } from "./member-view";
import { TeamPublicPreview } from "./public-preview";
import { prefetchTeamDetailTab, prefetchTeamDetailWarmTabs } from "./tabs-table";
import { TeamDetailUnavailable } from "./unavailable";
import { useTeamDetailData } from "./use-team-detail-data";
import "./team-detail-page.css";

export default function TeamDetailPage() {
  const { t } = useTranslation();
  const { teamId } = useParams();
  // The key mounts everything anew for another team. The data hook remembers facts about one team,
  // such as whether it was listed, that must not pass to the next.
  return teamId ? <TeamDetail key={teamId} teamId={teamId} /> : <TeamDetailUnavailable error={t("Team not found.")} />;
}

function TeamDetail({ teamId }: { teamId: string }) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const { teams, refresh } = useTeams();
  const { activeTab, setActiveTab } = useTeamDetailTabs();
  const [addMemberMode, setAddMemberMode] = useState<AddMemberMode | null>(null);
  const data = useTeamDetailData(teamId, teams, { activeTab, isInviting: addMemberMode !== null });
  const { team, teamGoneMessage } = data;
  const callerRole = team?.callerRole;

  // Without a role nothing is refused, so the tab in the address survives loading and the public
  // preview.
  const isTabRefused = Boolean(callerRole) && !visibleTeamDetailTabs(callerRole).includes(activeTab);
  useEffect(() => {
    if (isTabRefused) {
      setActiveTab("overview");
    }
  }, [isTabRefused, setActiveTab]);

  useEffect(() => {
    // The public preview has no tabs, so their code is only fetched for members.
    if (callerRole) {
      prefetchTeamDetailWarmTabs(activeTab);
    }
  }, [callerRole, activeTab]);

  usePointedLinks(prefetchTeamDetailTab);

  const isGone = teamGoneMessage !== null || data.droppedFromList;
  useEffect(() => {
    // The forced refresh brings the list up to date. Replacing the history entry keeps the back
    // button from returning to the missing team.
    if (isGone) {
      void refresh({ force: true });
      void navigate(teamsHref, { replace: true });
    }
  }, [isGone, refresh, navigate]);

  // Only a missing team leads here. If a team is known, errors are shown above its tabs instead.
  if (!team) {
    return data.isLoading ? (
      <TeamDetailRouteSkeleton />
    ) : (
      <TeamDetailUnavailable error={data.error} teamGoneMessage={teamGoneMessage} onRetry={data.retryLoad} />
    );
  }
  return (
    <LoadingOverlay
      className="team-frame"
      active={data.isRefreshing}
      label={t("Refreshing team")}
      dim={false}
      {...TEAM_DETAIL_REFRESH_OVERLAY_OPTIONS}
    >
      {callerRole ? (
        <TeamDetailMemberContent {...{ team, callerRole, activeTab, data, addMemberMode, setAddMemberMode }} />
      ) : (
        <TeamPublicPreview team={team} />
      )}
    </LoadingOverlay>
  );
}
