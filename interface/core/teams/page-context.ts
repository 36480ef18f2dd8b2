import type { Channel } from "@shared/teams/channels";
import type { TeamInvitation } from "@shared/teams/invitations";
import type { TeamMember } from "@shared/teams/members";
import type { TeamCustomRole, TeamRole } from "@shared/teams/roles";
import type { Team } from "@shared/teams/teams";
import { provided } from "../../base/provided";
import type { TeamOperations } from "./data/operations";
import type { TeamProductivityScope } from "./productivity-scope";
import type { TeamDetailTab } from "./tabs";

/** What the tabs and settings panels of a team's page read in place of props. It exists for members only. */
export interface TeamPage extends TeamOperations {
  team: Team;
  callerRole: TeamRole;
  /** Root first. */
  ancestorTeams: readonly Team[];
  subGroups: readonly Team[];
  members: readonly TeamMember[];
  channels: readonly Channel[];
  customRoles: readonly TeamCustomRole[];
  /** Loaded for those who may invite, on the members tab and while the invite dialog is open. */
  invitations: readonly TeamInvitation[];
  /** Members of the parent team who aren't in this one. Loaded on the members tab. */
  directAddCandidates: readonly TeamMember[];
  /** Members, channels and roles have each been answered or have failed. Rights are judged only after that. */
  hasLoaded: boolean;
  /** The members are still to come. */
  isHydrating: boolean;
  scope: TeamProductivityScope;
  activeTab: TeamDetailTab;
  /** Whether a window bar offers "Invite". */
  showInvite: boolean;
  openInvite: () => void;
}

export const [TeamPageContext, useTeamPage] = provided<TeamPage>("useTeamPage", "TeamDetailMemberContent");
