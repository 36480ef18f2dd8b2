import { msg } from "@shared/i18n/msg";
import type { DriveLinkKind } from "@shared/productivity/task-links";
import type { TeamFileListQuery, TeamFileSource } from "@shared/teams/files";
import { t } from "../../../base/i18n";
import { CLOUD_PROVIDER_IDS, getCloudProvider } from "../../../integrations/cloud/providers";

/** "drive" stands for all linked files, a provider's id for its own. */
export type TeamFileSourceFilter = "all" | TeamFileSource | DriveLinkKind;

interface SourceOption {
  value: TeamFileSourceFilter;
  label: string;
  forGuests?: true;
}

const SOURCE_OPTIONS: readonly SourceOption[] = [
  { value: "all", label: msg("All"), forGuests: true },
  { value: "library", label: msg("Library") },
  { value: "drive", label: msg("Cloud files") },
  ...CLOUD_PROVIDER_IDS.map((value) => ({ value, label: getCloudProvider(value).label })),
  { value: "task", label: msg("Tasks"), forGuests: true },
  { value: "message", label: msg("Messages"), forGuests: true },
];

/** Guests can't filter by the team's own files. Providers keep their names in every language. */
export const teamFileSourceOptions = (isGuest: boolean) =>
  SOURCE_OPTIONS.filter(({ forGuests }) => forGuests || !isGuest).map(({ value, label }) => ({
    value,
    label: isProvider(value) ? label : t(label),
  }));

/** Returns "all" if the filter isn't available. */
export const toTeamFileSource = (value: string, isGuest: boolean): TeamFileSourceFilter =>
  teamFileSourceOptions(isGuest).find((option) => option.value === value)?.value ?? "all";

export interface TeamFilesFilter {
  source: TeamFileSourceFilter;
  search: string;
}

export const SEARCH_MAX_LENGTH = 200;

export const normalizeSearch = (text: string): string => text.trim().slice(0, SEARCH_MAX_LENGTH);

const isProvider = (source: TeamFileSourceFilter): source is DriveLinkKind =>
  CLOUD_PROVIDER_IDS.some((id) => id === source);

export function buildTeamFilesQuery({ source, search }: TeamFilesFilter): TeamFileListQuery {
  const q = normalizeSearch(search) || undefined;
  if (source === "all") {
    return { q };
  }
  return isProvider(source) ? { source: "drive", driveKind: source, q } : { source, q };
}
