import { counted } from "@shared/common/counted";
import { TASK_GITHUB_LINK_MAX } from "@shared/common/limits";
import { msg } from "@shared/i18n/msg";
import type { GithubConnectionStatus } from "@shared/integrations/github";
import type { GithubLink } from "@shared/productivity/task-links";
import { t } from "../../base/i18n";

export type GithubTone = "ok" | "muted" | "violet" | "danger";

type GithubChecks = NonNullable<GithubLink["checks"]>;

const STATES: Readonly<Record<GithubLink["state"], { label: string; tone: GithubTone }>> = {
  open: { label: msg("Open", { context: "state" }), tone: "ok" },
  draft: { label: msg("Draft"), tone: "muted" },
  merged: { label: msg("Merged"), tone: "violet" },
  closed: { label: msg("Closed"), tone: "danger" },
};

const CHECKS: Readonly<Record<GithubChecks, { label: string; tone: GithubTone }>> = {
  pending: { label: msg("Checks running"), tone: "muted" },
  success: { label: msg("Checks passed"), tone: "ok" },
  failure: { label: msg("Checks failing"), tone: "danger" },
};

export const githubStateLabel = (state: GithubLink["state"]): string => t(STATES[state].label, { context: "state" });
export const githubStateTone = (state: GithubLink["state"]): GithubTone => STATES[state].tone;
export const githubChecksLabel = (checks: GithubChecks): string => t(CHECKS[checks].label);
export const githubChecksTone = (checks: GithubChecks): GithubTone => CHECKS[checks].tone;

/** Issues and pull requests of a repository are numbered together. */
export const formatGithubRef = ({ repoFullName, number }: Pick<GithubLink, "repoFullName" | "number">): string =>
  `${repoFullName}#${number}`;

export const githubKindNoun = (kind: GithubLink["kind"]): string => (kind === "issue" ? "issue" : "pull request");

export const isGithubLinkAtLimit = (links: readonly GithubLink[] = []): boolean => links.length >= TASK_GITHUB_LINK_MAX;

export interface GithubLinkSummary {
  count: number;
  tone: GithubTone;
  label: string;
}

export function summarizeGithubLinks(links: readonly GithubLink[]): GithubLinkSummary | null {
  const count = links.length;
  if (count === 0) {
    return null;
  }
  // Ignore stale links, whose state may be wrong.
  const live = links.filter((link) => !link.stale);
  const lead = live.find(({ state }) => state === "open" || state === "draft") ?? live[0];
  const leadTone = lead ? githubStateTone(lead.state) : "muted";
  return {
    count,
    tone: live.some((link) => link.checks === "failure") ? "danger" : leadTone,
    label: counted(count, "linked GitHub item"),
  };
}

export const githubRepoScopeLabel = (selection: GithubConnectionStatus["repoSelection"]): string =>
  selection === "all" ? t("All repositories") : t("Selected repositories");
