import { msg } from "@shared/i18n/msg";
import type { TeamRole } from "@shared/teams/roles";
import type { Team, TeamPrivacy } from "@shared/teams/teams";
import { t } from "../../base/i18n";

const ROLE_LABELS: Readonly<Record<TeamRole, string>> = {
  owner: msg("Owner"),
  admin: msg("Admin"),
  manager: msg("Manager"),
  member: msg("Member"),
  guest: msg("Guest"),
};

const PRIVACY_LABELS: Readonly<Record<TeamPrivacy, string>> = {
  public: msg("Public"),
  private: msg("Private"),
  hidden: msg("Hidden"),
};

/** The hint of an empty list for a guest, who can't create anything. */
export const GUEST_EMPTY_HINT = msg("What the team shares with you shows up here.");

/** The options for "Who can join". */
export const JOIN_OPTIONS: readonly { value: TeamPrivacy; label: string }[] = [
  { value: "private", label: msg("Invite only") },
  { value: "public", label: msg("Anyone, listed in Discover") },
  { value: "hidden", label: msg("Anyone with the invite code") },
];

export const PRIVACY_HINTS: Readonly<Record<TeamPrivacy, string>> = {
  private: msg("Only people you invite can join."),
  public: msg("Anyone can find this team in Discover and join."),
  hidden: msg("Not listed anywhere. People need the invite code to join."),
};

export const TEAM_JOIN_OPTIONS: readonly { value: Team["joinPolicy"]; label: string }[] = [
  { value: "open", label: msg("Join right away") },
  { value: "request", label: msg("Ask to join") },
];

export const TEAM_CATEGORY_OPTIONS: readonly { value: NonNullable<Team["category"]>; label: string }[] = [
  { value: "design", label: msg("Design") },
  { value: "engineering", label: msg("Engineering") },
  { value: "marketing", label: msg("Marketing") },
  { value: "sales", label: msg("Sales") },
  { value: "operations", label: msg("Operations") },
  { value: "research", label: msg("Research") },
  { value: "community", label: msg("Community") },
  { value: "other", label: msg("Other") },
];

export const visibilityIcon = (privacy: TeamPrivacy) => (privacy === "public" ? "globe" : "lock");

export const formatTeamRoleLabel = (role: TeamRole | null | undefined): string => t(ROLE_LABELS[role ?? "member"]);

export const formatPrivacyLabel = (privacy: TeamPrivacy): string => t(PRIVACY_LABELS[privacy]);
