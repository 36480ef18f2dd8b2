/*
 * Maps the state of a GitHub link to a tone, and condenses a list of links into one count, tone
 * and label.
 */
import type { GithubLink } from "@shared/productivity/task-links";

export type GithubTone = "ok" | "muted" | "violet" | "danger";

const STATE_TONES: Readonly<Record<GithubLink["state"], GithubTone>> = {
  open: "ok",
  draft: "muted",
  merged: "violet",
  closed: "danger",
};

export const githubStateTone = (state: GithubLink["state"]): GithubTone => STATE_TONES[state];

export interface GithubLinkSummary {
  count: number;
  tone: GithubTone;
  label: string;
}

/**
 * An empty list gives null, so there is nothing to show. Stale links still count towards the total
 * and the label, but have no say in the tone.
 */
export function summarizeGithubLinks(links: readonly GithubLink[]): GithubLinkSummary | null {
  const count = links.length;
  if (count === 0) {
    return null;
  }
  // The state of a stale link may be out of date.
  const live = links.filter((link) => !link.stale);
  // An open or draft link leads even when it comes later: merged followed by draft gives muted,
  // not violet. If all links are stale there is no lead, and the tone is muted. A failed check on
  // any live link overrides this with danger.
  const lead = live.find(({ state }) => state === "open" || state === "draft") ?? live[0];
  const leadTone = lead ? githubStateTone(lead.state) : "muted";
  return {
    count,
    tone: live.some((link) => link.checks === "failure") ? "danger" : leadTone,
    label: `${count} linked GitHub ${count === 1 ? "item" : "items"}`,
  };
}
