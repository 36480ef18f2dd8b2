import { teamsHref } from "@shared/links/routes";
import { Navigate, useParams, useSearchParams } from "react-router";
import { useTranslation } from "../app/i18n";
import { Banner, Button, ButtonLink, EmptyState, PageShell } from "../kit";
import PlaceholderPage from "../shell/routes/placeholder-page";
import { TasksRouteSkeleton } from "../tasks/views/skeletons/page-skeleton";
import { TeamDetailChromeLayout, TeamTabBody, TeamWorkLayout } from "./layout/frames";
import { parseTeamWorkSection } from "./tabs";
import { useTeamDetailData } from "./use-team-detail-data";
import { useTeamDetailTabs } from "./use-team-detail-tabs";
import { TeamWorkTasksSection } from "./work/tasks-section";

export default function TeamDetailPage() {
  const { activeTab } = useTeamDetailTabs();
  const panel = activeTab === "work" ? <TeamWorkLayout main={<TeamWorkSection />} /> : <PlaceholderPage />;
  return <TeamDetailChromeLayout body={<TeamTabBody tab={activeTab}>{panel}</TeamTabBody>} />;
}

function TeamWorkSection() {
  const { teamId } = useParams();
  const [query] = useSearchParams();
  const showsTasks = teamId && parseTeamWorkSection(query.get("section")) === "tasks";
  return showsTasks ? <TeamTasksSection key={teamId} teamId={teamId} /> : <PlaceholderPage />;
}

function TeamTasksSection({ teamId }: { teamId: string }) {
  const { t } = useTranslation();
  const { team, members, channels, error, droppedFromList, retryLoad } = useTeamDetailData(teamId);
  if (droppedFromList) {
    return <Navigate to={teamsHref} replace />;
  }
  if (!team) {
    return error ? (
      <TeamDetailUnavailable error={error} onRetry={retryLoad} />
    ) : (
      <TasksRouteSkeleton fallback="board" />
    );
  }
  if (!team.callerRole) {
    return <PlaceholderPage />;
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
