import type { Channel } from "@shared/teams/channels";
import type { TeamInvitation } from "@shared/teams/invitations";
import type { TeamMember } from "@shared/teams/members";
import type { TeamCustomRole, TeamRole } from "@shared/teams/roles";
import type { Team } from "@shared/teams/teams";
import { provided } from "../../base/provided";
import type { TeamOperations } from "./data/operations";
import type { TeamProductivityScope } from "./productivity-scope";
import type { TeamDetailTab } from "./tabs";

/** The data that a team's page shares with its tabs and settings. Only available for members. */
export interface TeamPage extends TeamOperations {
  team: Team;
  callerRole: TeamRole;
  /** The root comes first. */
  ancestorTeams: readonly Team[];
  subGroups: readonly Team[];
  members: readonly TeamMember[];
  channels: readonly Channel[];
  customRoles: readonly TeamCustomRole[];
  /** Only loaded for members who may invite, on the members tab and in the invite dialog. */
  invitations: readonly TeamInvitation[];
  /** Members of the parent team who aren't in this one. Only loaded on the members tab. */
  directAddCandidates: readonly TeamMember[];
  /** True once members, channels and roles have loaded or failed. Don't decide about rights before that. */
  hasLoaded: boolean;
  /** True until the members are loaded. */
  isHydrating: boolean;
  scope: TeamProductivityScope;
  activeTab: TeamDetailTab;
  /** Whether the window bar shows "Invite". */
  showInvite: boolean;
  openInvite: () => void;
}

export const [TeamPageContext, useTeamPage] = provided<TeamPage>("useTeamPage", "TeamDetailMemberContent");
