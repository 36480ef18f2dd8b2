import { isSessionAuthError, resolveErrorMessage } from "../../base/error-messages";
import { t } from "../../base/i18n";
import { isRateLimitError } from "../../base/rate-limit";
import type { ResourceState } from "../../data/resource";

type Outcome = Pick<ResourceState<unknown>, "error" | "failure" | "isUnavailable">;

const resolveRateLimitError = ({ isUnavailable }: Outcome) =>
  isUnavailable ? t("Team data is temporarily unavailable. Wait a moment, then try again.") : null;

/**
 * The page's one message: why the team itself was never read, or else the first failure among its sections.
 * The window tells of a session that has run out, and of a rate limit, which is only named where it left a gap.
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
