import { teamDetailHref } from "@shared/links/routes";
import type { DiscoverTeam } from "@shared/teams/teams";
import { useEffect, useState } from "react";
import { useNavigate } from "react-router";
import { useTranslation } from "../../base/i18n";
import { MOTION_FAST_MS } from "../../base/motion";
import { useDebouncedValue } from "../../base/use-debounced-value";
import { LOADING_SHOW_DELAY_MS, SKELETON_LOADING_OPTIONS } from "../../base/use-smooth-loading";
import { useTeams } from "../../core/teams/context";
import { formatMemberCount } from "../../core/teams/members/display";
import { useSessionRecoveryRefresh } from "../../data/use-session-recovery-refresh";
import { Button } from "../../kit/button";
import { FormAlert } from "../../kit/fields/form-alert";
import { filterByQuery } from "../../kit/fields/list-search";
import { ListSearchField } from "../../kit/fields/list-search-field";
import { useSpokenHits } from "../../kit/fields/use-spoken-hits";
import { OWN_EVENTS } from "../../kit/floating/own-events";
import { LibraryGridRow } from "../../kit/library/library-row";
import { PageShell } from "../../kit/page/page-shell";
import { AsyncContent } from "../../kit/states/async-content";
import { EmptyState } from "../../kit/states/empty-state";
import { ErrorState } from "../../kit/states/error-state";
import { LoadingOverlay } from "../../kit/states/loading";
import { useJoinPublicTeam } from "../joining/use-join-public-team";
import { TeamCell } from "./directory";
import { TeamsHubHeader } from "./header";
import { DISCOVER_COLUMNS, TeamsListSkeleton } from "./skeleton";

export function DiscoverTeamsPage() {
  const { t } = useTranslation();
  const { hasDiscoverLoaded, isDiscoverRefreshing, refreshDiscover, lifeContext } = useTeams();
  const [typed, setTyped] = useState("");
  const search = useDebouncedValue(typed, MOTION_FAST_MS);

  // biome-ignore lint/correctness/useExhaustiveDependencies: loads again when the life context changes
  useEffect(() => void refreshDiscover(), [refreshDiscover, lifeContext]);
  // If the first load was prevented by a rate limit, there is no error to retry. So load again here.
  useSessionRecoveryRefresh(refreshDiscover, !hasDiscoverLoaded);

  const label = t("Search public teams");
  const searchField = (
    <ListSearchField size="sm" aria-label={label} placeholder={label} value={typed} onChange={setTyped} />
  );
  return (
    <PageShell tier="workspace" fullBleed header={<TeamsHubHeader tab="discover" actions={searchField} />}>
      <LoadingOverlay
        active={isDiscoverRefreshing}
        label={t("Refreshing public teams")}
        showDelay={LOADING_SHOW_DELAY_MS}
      >
        <AsyncContent
          {...SKELETON_LOADING_OPTIONS}
          loading={!hasDiscoverLoaded}
          label={t("Loading public teams")}
          fallback={<TeamsListSkeleton bare variant="discover" />}
        >
          <DiscoverTeamsResults search={search} />
        </AsyncContent>
      </LoadingOverlay>
    </PageShell>
  );
}

const filterDiscoverTeams = (teams: readonly DiscoverTeam[], joinedTeamIds: ReadonlySet<string>, search: string) =>
  filterByQuery(teams, search, ({ name, description }) => [name, description]).filter(
    ({ id }) => !joinedTeamIds.has(id),
  );

function DiscoverTeamsResults({ search }: { search: string }) {
  const { t } = useTranslation();
  const { teams, discoverTeams, discoverError, refreshDiscover } = useTeams();
  const { handleJoin, joiningTeamId, joinError, joinErrorVariant } = useJoinPublicTeam();
  const visible = filterDiscoverTeams(discoverTeams, new Set(teams.map(({ id }) => id)), search);
  useSpokenHits(search, visible.length);
  const failed = discoverError && (
    <ErrorState compact={visible.length > 0} message={discoverError} onRetry={() => refreshDiscover({ force: true })} />
  );

  if (visible.length === 0) {
    return (
      failed ||
      (search.trim() ? (
        <EmptyState title={t("No teams match your search")} hint={t("Try a different name or keyword.")} />
      ) : (
        <EmptyState
          title={t("No public teams to join")}
          hint={t("Check back later, or join a team with an invite code.")}
        />
      ))
    );
  }
  return (
    <div className="teams-hub">
      {failed}
      <FormAlert variant={joinErrorVariant} message={joinError} />
      <ul>
        {visible.map((team) => (
          <li key={team.id}>
            <DiscoverTeamRow team={team} joining={team.id === joiningTeamId} onJoin={() => void handleJoin(team)} />
          </li>
        ))}
      </ul>
    </div>
  );
}

function DiscoverTeamRow({ team, joining, onJoin }: { team: DiscoverTeam; joining: boolean; onJoin: () => void }) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  return (
    <LibraryGridRow columns={DISCOVER_COLUMNS} onOpen={() => void navigate(teamDetailHref(team.id))}>
      <TeamCell team={team} />
      <span className="teams-hub__fact">{formatMemberCount(team.memberCount)}</span>
      <span className="teams-hub__buttons" {...OWN_EVENTS}>
        <Button size="sm" loading={joining} loadingLabel={t("Joining…")} onClick={onJoin}>
          {t("Join")}
        </Button>
      </span>
    </LibraryGridRow>
  );
}
