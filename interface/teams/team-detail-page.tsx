import { teamsHref } from "@shared/links/routes";
import { Navigate, useParams, useSearchParams } from "react-router";
import { useTranslation } from "../base/i18n";
import { TeamDetailChromeLayout, TeamTabBody, TeamWorkLayout } from "../core/teams/layout/frames";
import { parseTeamWorkSection } from "../core/teams/tabs";
import { useTeamDetailTabs } from "../core/teams/use-team-detail-tabs";
import { Banner, Button, ButtonLink, EmptyState, PageShell, SkeletonRegion } from "../kit";
import PlaceholderPage from "../shell/routes/placeholder-page";
import { TeamTasksShellSkeleton, teamTasksSkeletonView } from "./layout/page-skeleton";
import { useTeamDetailData } from "./use-team-detail-data";
import { TeamWorkTasksSection } from "./work/tasks-section";

export default function TeamDetailPage() {
  const { teamId } = useParams();
  const [query] = useSearchParams();
  const { activeTab } = useTeamDetailTabs();
  if (!teamId || activeTab !== "work" || parseTeamWorkSection(query.get("section")) !== "tasks") {
    return <PlaceholderPage />;
  }
  const work = <TeamWorkLayout main={<TeamTasksSection key={teamId} teamId={teamId} />} />;
  return <TeamDetailChromeLayout body={<TeamTabBody tab={activeTab}>{work}</TeamTabBody>} />;
}

function TeamTasksSection({ teamId }: { teamId: string }) {
  const { t } = useTranslation();
  const [query] = useSearchParams();
  const { team, members, channels, error, droppedFromList, retryLoad } = useTeamDetailData(teamId);
  if (droppedFromList) {
    return <Navigate to={teamsHref} replace />;
  }
  if (!team) {
    return error ? (
      <TeamDetailUnavailable error={error} onRetry={retryLoad} />
    ) : (
      <SkeletonRegion label={t("Loading team")} className="skeleton-region">
        <TeamTasksShellSkeleton view={teamTasksSkeletonView(query.get("view"))} />
      </SkeletonRegion>
    );
  }
  if (!team.callerRole) {
    return <TeamDetailUnavailable error={t("Only the members of this team can see its tasks.")} onRetry={retryLoad} />;
  }
  const retry = (
    <Button size="sm" onClick={retryLoad}>
      {t("Try again")}
    </Button>
  );
  return (
    <>
      {error && (
        <Banner variant="warning" action={retry}>
          {error}
        </Banner>
      )}
      <TeamWorkTasksSection
        teamId={team.id}
        teamName={team.name}
        lifeContext={team.lifeContext}
        callerRole={team.callerRole}
        members={members}
        channels={channels}
      />
    </>
  );
}

function TeamDetailUnavailable({ error, onRetry }: { error: string; onRetry: () => void }) {
  const { t } = useTranslation();
  return (
    <PageShell tier="workspace" fullBleed>
      <EmptyState
        title={t("Couldn't load team")}
        hint={error}
        action={
          <Button variant="primary" onClick={onRetry}>
            {t("Try again")}
          </Button>
        }
        secondaryAction={<ButtonLink to={teamsHref}>{t("All teams")}</ButtonLink>}
      />
    </PageShell>
  );
}
