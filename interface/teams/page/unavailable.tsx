/*
 * Shows why a team can't be displayed, with a link to all teams in either case. A message that the
 * team is gone takes precedence and offers no retry, while other failures show the error and,
 * where possible, a button to try again.
 */
import { teamsHref } from "@shared/links/routes";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { ButtonLink } from "../../kit/button-link";
import { FormAlert } from "../../kit/fields/form-alert";
import { PageShell } from "../../kit/page/page-shell";
import { EmptyState } from "../../kit/states/empty-state";

interface TeamDetailUnavailableProps {
  /**
   * With null, the hint falls back to general advice about the connection.
   */
  error: string | null;
  teamGoneMessage?: string | null;
  /**
   * Left out when the address has no team id, since there is nothing to load again.
   */
  onRetry?: () => void;
}

export function TeamDetailUnavailable({ error, teamGoneMessage, onRetry }: TeamDetailUnavailableProps) {
  const { t } = useTranslation();
  const allTeams = <ButtonLink to={teamsHref}>{t("All teams")}</ButtonLink>;
  return (
    <PageShell tier="workspace" fullBleed>
      {teamGoneMessage ? (
        <EmptyState title={t("Team unavailable")} hint={teamGoneMessage} secondaryAction={allTeams} />
      ) : (
        <>
          <FormAlert variant="error" message={error} />
          <EmptyState
            title={t("Couldn't load team")}
            hint={
              error ??
              t("Check your connection and try again. If this keeps happening, the team may have been removed.")
            }
            action={
              onRetry && (
                <Button variant="primary" onClick={onRetry}>
                  {t("Try again")}
                </Button>
              )
            }
            secondaryAction={allTeams}
          />
        </>
      )}
    </PageShell>
  );
}
