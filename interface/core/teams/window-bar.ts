import { msg } from "@shared/i18n/msg";
import { t } from "../../base/i18n";
import type { RdIconName } from "../../kit/rd-icon";
import { TEAM_SIDEBAR_WORK } from "./links";
import { parseTeamDetailTab, parseTeamWorkSection, type TeamDetailTab } from "./tabs";

/** The value of an address parameter. */
type Raw = string | null | undefined;

export const TEAM_INVITE_ROLE_HINT = msg("Only owners, admins, and managers can invite people.");

const TAB_TITLES: Readonly<Record<Exclude<TeamDetailTab, "work">, string>> = {
  overview: msg("Overview"),
  members: msg("Members"),
  messages: msg("Messages"),
  voice: msg("Voice"),
  roles: msg("Roles"),
  channels: msg("Channels"),
};

function workWindowBarTitle(section: Raw): string {
  const known = parseTeamWorkSection(section);
  return t(TEAM_SIDEBAR_WORK.find(({ sections }) => sections.includes(known))?.label ?? "Tasks");
}

function teamWindowBarTitle(tab: Raw, section: Raw): string {
  const known = parseTeamDetailTab(tab);
  return known === "work" ? workWindowBarTitle(section) : t(TAB_TITLES[known]);
}

export const teamWindowBarHeading = (teamName: Raw, tab: Raw, section?: Raw): string =>
  [teamName?.trim(), teamWindowBarTitle(tab, section)].filter(Boolean).join(" · ");

const TABS_WITH_OWN_BAR: readonly TeamDetailTab[] = ["messages", "members"];
const SECTIONS_WITH_OWN_BAR = ["tasks", "projects", "notes", "files"];

/** Whether the section has its own header in the window bar, instead of the team's toolbar. */
export function teamSectionOwnsWindowBar(tab: Raw, section: Raw): boolean {
  const known = parseTeamDetailTab(tab);
  return known === "work" ? SECTIONS_WITH_OWN_BAR.includes(section || "tasks") : TABS_WITH_OWN_BAR.includes(known);
}

interface WorkPair {
  ariaLabel: string;
  options: { value: string; label: string; icon?: RdIconName }[];
}

const WORK_PAIRS: readonly WorkPair[] = [
  {
    ariaLabel: msg("Habits and routines"),
    options: [
      { value: "habits", label: msg("Habits") },
      { value: "routines", label: msg("Routines") },
    ],
  },
  {
    ariaLabel: msg("Notes and files"),
    options: [
      { value: "notes", label: msg("Notes"), icon: "note" },
      { value: "files", label: msg("Files"), icon: "file" },
    ],
  },
];

/**
 * The two sections that share an entry in the sidebar, if this is one of them. Their labels are translated where they
 * are shown.
 */
export function pairedWorkSections(section: Raw) {
  const pair = WORK_PAIRS.find(({ options }) => options.some(({ value }) => value === section));
  return pair && section ? { ...pair, value: section } : null;
}

interface TeamFilesState {
  isLoading: boolean;
  fileCount: number;
  hasActiveFilters: boolean;
}

export const isTeamFilesTrueEmpty = ({ isLoading, fileCount, hasActiveFilters }: TeamFilesState): boolean =>
  !isLoading && fileCount === 0 && !hasActiveFilters;

export const showTeamFilesToolbarBrowseControls = (files: TeamFilesState): boolean => !isTeamFilesTrueEmpty(files);

/** False if there are no files, because the empty state then contains the buttons. */
export const showTeamFilesToolbarCreateActions = (files: TeamFilesState & { isGuestView: boolean }): boolean =>
  !files.isGuestView && !isTeamFilesTrueEmpty(files);
