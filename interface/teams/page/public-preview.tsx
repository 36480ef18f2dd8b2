/*
 * Fills the body of the team layout with a link back to discovery, the team's identity and a
 * button to join. The texts come from the `team` prop alone, so no section of the team has to be
 * loaded. `useJoinPublicTeam` supplies the click handler, the progress and the alert.
 */
import { discoverTeamsHref } from "@shared/links/routes";
import type { Team } from "@shared/teams/teams";
import { useTranslation } from "../../base/i18n";
import { TeamDetailChromeLayout } from "../../core/teams/layout/frames";
import { formatMemberCount } from "../../core/teams/members/display";
import { TeamAvatar } from "../../kit/avatar";
import { Button } from "../../kit/button";
import { FormAlert } from "../../kit/fields/form-alert";
import { FeatureLink } from "../../kit/page/feature-link";
import { Hero } from "../../kit/page/hero";
import { PageShell } from "../../kit/page/page-shell";
import { useJoinPublicTeam } from "../joining/use-join-public-team";

/** The page of a public team for users who aren't members. */
export function TeamPublicPreview({ team }: { team: Team }) {
  const { t } = useTranslation();
  // Progress is reported as a team's id, so the button only shows it when that id is this team's.
  const { handleJoin, joiningTeamId, joinError, joinErrorVariant } = useJoinPublicTeam();
  const mark = <TeamAvatar id={team.id} name={team.name} avatarUrl={team.avatarUrl} size="lg" />;
  // A team without a member count is shown with 0 members, and one without a description gets no
  // empty paragraph.
  const preview = (
    <PageShell tier="focused" bodyClassName="team-preview">
      <FeatureLink to={discoverTeamsHref} variant="back">
        {t("Discover teams")}
      </FeatureLink>
      <FormAlert variant={joinErrorVariant} message={joinError} />
      <Hero mark={mark} title={team.name}>
        {t("Public team · {{members}}", { members: formatMemberCount(team.memberCount ?? 0) })}
      </Hero>
      {team.description && <p>{team.description}</p>}
      <Button
        variant="primary"
        loading={joiningTeamId === team.id}
        loadingLabel={t("Joining…")}
        onClick={() => void handleJoin(team)}
      >
        {t("Join team")}
      </Button>
    </PageShell>
  );
  // No toolbar is passed, since the page's toolbar needs the context that only members get.
  return <TeamDetailChromeLayout body={preview} />;
}
