import type { githubItemSchema } from "@shared/productivity/task-links";
import type { z } from "zod";

type GithubItem = z.infer<typeof githubItemSchema>;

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

export const ITEMS: readonly GithubItem[] = [
  item("rental-app", 41, "A bike can be returned at a dock that is full", "open"),
  item("rental-app", 38, "Show the nearest open dock on the map", "open"),
  item("rental-app", 42, "Refuse returns at full docks", "draft", "pull_request"),
  item("rental-app", 36, "Remember the last dock", "merged", "pull_request"),
  item("website", 12, "Opening hours are wrong on public holidays", "closed"),
  item("website", 14, "Add the opening weekend page", "open", "pull_request"),
];
