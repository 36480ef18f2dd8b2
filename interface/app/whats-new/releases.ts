export interface ChangelogItem {
  kind: "new" | "improved" | "fixed";
  title?: string;
  text: string;
}

export interface ChangelogRelease {
  version: string;
  /** A day key, which is formatted. Any other text is shown as it is. */
  date: string;
  title?: string;
  /** The notes open by themselves after the update. */
  major?: boolean;
  items: readonly ChangelogItem[];
}

/** The newest comes first. */
export const CHANGELOG_RELEASES: readonly ChangelogRelease[] = [
  {
    version: "1.0.0",
    date: "2026-12-26",
    title: "Tarnivex for the desktop",
    major: true,
    items: [
      {
        kind: "new",
        title: "Your day.",
        text: "Plan the morning, review the evening, and arrange what Today shows beside your list.",
      },
      {
        kind: "new",
        title: "Tasks and projects.",
        text: "Work in a list, a table, on a board or on a timeline, with subtasks, dependencies and updates.",
      },
      {
        kind: "new",
        title: "Habits, routines and goals.",
        text: "Check in day by day, and see in Insights how it goes.",
      },
      { kind: "new", title: "Notes.", text: "Write with links, mentions and files. They save as you type." },
      {
        kind: "new",
        title: "Calendar.",
        text: "See your tasks beside Google and Outlook events, and drag them to another day.",
      },
      {
        kind: "new",
        title: "Teams.",
        text: "Share tasks, files and notes, write in channels, and call each other with screen sharing.",
      },
      {
        kind: "new",
        title: "Companies.",
        text: "Give departments their members and rights, approve requests, automate steps and export reports.",
      },
      {
        kind: "new",
        title: "Integrations.",
        text: "Connect cloud drives, GitHub, Slack, Discord, Figma, Zapier, Notion, Trello and Asana.",
      },
      {
        kind: "new",
        title: "Inbox.",
        text: "Answer mentions, invitations and approvals where they arrive.",
      },
      {
        kind: "new",
        title: "Templates and recurring tasks.",
        text: "Set up once what comes round again, for yourself or for a team.",
      },
      {
        kind: "new",
        title: "Search and shortcuts.",
        text: "Find or do anything from the command palette, and press ? for all keys.",
      },
      {
        kind: "new",
        title: "Several accounts.",
        text: "Stay signed in to each, protected by passkeys or an authenticator app.",
      },
      {
        kind: "new",
        title: "Your way.",
        text: "Pick your language, a light or dark theme, and the text size, density and contrast that suit you.",
      },
    ],
  },
];
