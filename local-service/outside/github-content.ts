/*
 * Holds the repositories, issues and pull requests of one GitHub account as fixed data, and turns
 * an item into a link for a task. item builds the full name and the address from the same account
 * and repository, so the two can't disagree. linkTo adds what belongs to a single link: its id,
 * its time and the state of the checks.
 */
import type { GithubItem, GithubLink } from "@shared/productivity/task-links";
import { newId } from "../ids";

export const GITHUB_ACCOUNT = "harbour-cycles";

export const REPOS = ["rental-app", "website"].map((name) => ({
  fullName: `${GITHUB_ACCOUNT}/${name}`,
  private: name === "rental-app",
  defaultBranch: "main",
  htmlUrl: `https://github.com/${GITHUB_ACCOUNT}/${name}`,
}));

const item = (
  repo: string,
  number: number,
  title: string,
  state: GithubItem["state"],
  kind: GithubItem["kind"] = "issue",
): GithubItem => ({
  repoFullName: `${GITHUB_ACCOUNT}/${repo}`,
  number,
  kind,
  title,
  state,
  url: `https://github.com/${GITHUB_ACCOUNT}/${repo}/${kind === "issue" ? "issues" : "pull"}/${number}`,
  authorLogin: "jonasweber",
});

const STREETS = [
  "Quay",
  "Ferry",
  "Market",
  "Mill",
  "Rope",
  "Anchor",
  "Customs",
  "Lighthouse",
  "Crane",
  "Pilot",
  "Herring",
  "Salt",
];

/**
 * On GitHub, the issues and pull requests of a repository share one series of numbers. The streets
 * take 1 to 12 in rental-app and 20 to 31 in website, which keeps them clear of the numbers above.
 */
export const ITEMS: readonly GithubItem[] = [
  item("rental-app", 41, "A bike can be returned at a dock that is full", "open"),
  item("rental-app", 38, "Show the nearest open dock on the map", "open"),
  item("rental-app", 42, "Refuse returns at full docks", "draft", "pull_request"),
  item("rental-app", 36, "Remember the last dock", "merged", "pull_request"),
  item("website", 12, "Opening hours are wrong on public holidays", "closed"),
  item("website", 14, "Add the opening weekend page", "open", "pull_request"),
  // Enough items for a search to have a second page.
  ...STREETS.flatMap((street, index) => [
    item("rental-app", 1 + index, `Put the ${street} Street dock on the map`, "open"),
    item("website", 20 + index, `Add a photo of the ${street} Street dock`, "open"),
  ]),
];

/**
 * There is no entry for closed, so linkTo falls back to null for it.
 */
const CHECKS: Partial<Record<GithubItem["state"], GithubLink["checks"]>> = {
  draft: "pending",
  open: "failure",
  merged: "success",
};

/**
 * The id is new at each call, so two links to one item can't be recognised by it. An open pull
 * request gets the checks "failure", an open issue gets null.
 */
export const linkTo = (item: GithubItem): GithubLink => ({
  ...item,
  id: newId(),
  checks: (item.kind === "pull_request" && CHECKS[item.state]) || null,
  updatedAt: new Date().toISOString(),
});

/** The repository of this item is no longer shared with the team. */
export const LOST_ITEM = item("dock-firmware", 7, "The lock stays open in the cold", "open");
