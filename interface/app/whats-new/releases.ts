export interface ChangelogItem {
  kind: "new" | "improved" | "fixed";
  title?: string;
  text: string;
}

export interface ChangelogRelease {
  version: string;
  /** A day key. Any other text is shown as it stands. */
  date: string;
  title?: string;
  /** Its notes open by themselves after the update. */
  major?: boolean;
  items: readonly ChangelogItem[];
}

/** In the order in which they are shown: the newest first. */
export const CHANGELOG_RELEASES: readonly ChangelogRelease[] = [
  {
    version: "1.0.0",
    date: "2026-12-26",
    title: "Tarnivex for the desktop",
    major: true,
    items: [
      {
        kind: "new",
        title: "Tasks.",
        text: "Plan your own work and your teams' in a list, on a board or on a timeline.",
      },
      {
        kind: "new",
        title: "Workspaces.",
        text: "Move between Personal, Business, teams and companies in the sidebar.",
      },
      { kind: "new", title: "Several accounts.", text: "Stay signed in to each, and switch in the account menu." },
      { kind: "new", title: "Support beside your work.", text: "Read and answer a ticket without leaving the page." },
    ],
  },
];
