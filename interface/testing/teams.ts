import type { TeamInvitation } from "@shared/teams/invitations";
import type { TeamMember } from "@shared/teams/members";
import type { Team } from "@shared/teams/teams";
import { maja } from "./bridge";

/** A top-level team in which the user is a member. Its name is its id. */
export const aTeam = (id: string, more: Partial<Team> = {}): Team => ({
  id,
  name: id,
  slug: id,
  lifeContext: "business",
  parentTeamId: null,
  description: null,
  privacy: "private",
  avatarUrl: null,
  callerRole: "member",
  kind: "team",
  departmentPreset: null,
  headUserId: null,
  category: null,
  joinPolicy: "open",
  createdAt: maja.createdAt,
  updatedAt: maja.updatedAt,
  ...more,
});

/** A member whose user id is their username. */
export const aMember = (username: string, more: Partial<TeamMember> = {}): TeamMember => ({
  id: `membership-${username}`,
  teamId: "team",
  userId: username,
  role: "member",
  customRoleIds: [],
  joinedAt: maja.createdAt,
  user: { id: username, username, displayName: null, avatarUrl: null },
  ...more,
});

/** A pending invitation code for a new member. */
export const anInvitation = (id: string, more: Partial<TeamInvitation> = {}): TeamInvitation => ({
  id,
  teamId: "team",
  email: null,
  role: "member",
  customRoleIds: [],
  status: "pending",
  expiresAt: "2999-01-01T00:00:00.000Z",
  maxUses: 1,
  useCount: 0,
  createdAt: maja.createdAt,
  ...more,
});
