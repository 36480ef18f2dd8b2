import { isSessionAuthError, resolveErrorMessage } from "../../base/error-messages";
import { t } from "../../base/i18n";
import { isRateLimitError } from "../../base/rate-limit";
import type { ResourceState } from "../../data/resource";

type Outcome = Pick<ResourceState<unknown>, "error" | "failure" | "isUnavailable">;

const resolveRateLimitError = ({ isUnavailable }: Outcome) =>
  isUnavailable ? t("Team data is temporarily unavailable. Wait a moment, then try again.") : null;

/**
 * The error to show on a team's page: that of the team itself, or the first of its sections. The window already shows
 * an expired session. It also shows rate limits, which are only repeated here if data is missing.
 */
export function resolveTeamLoadError(core: Outcome, sections: readonly Outcome[]): string | null {
  const failed = core.isUnavailable ? core : sections.find(({ error }) => error !== null);
  if (!failed) {
    return null;
  }
  if (isRateLimitError(failed.failure)) {
    return resolveRateLimitError(failed);
  }
  if (failed === core) {
    return resolveErrorMessage(core.failure, "Failed to load team");
  }
  return isSessionAuthError(failed.failure)
    ? null
    : resolveErrorMessage(failed.failure, "Some team data could not be loaded");
}
