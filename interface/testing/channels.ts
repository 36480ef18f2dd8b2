import type { Channel } from "@shared/teams/channels";
import type { TeamCustomRole } from "@shared/teams/roles";
import { maja } from "./bridge";

/** An open text channel. Its name is its id. */
export const aChannel = (id: string, more: Partial<Channel> = {}): Channel => ({
  id,
  teamId: "team",
  name: id,
  topic: null,
  kind: "text",
  isDefault: false,
  position: 0,
  allowedSubgroupIds: [],
  allowedUserIds: [],
  allowedRoleIds: [],
  permissionOverwrites: [],
  createdAt: maja.createdAt,
  updatedAt: maja.updatedAt,
  unreadCount: 0,
  lastMessage: null,
  ...more,
});

/** A custom role without any permissions. Its name is its id. */
export const aRole = (id: string, more: Partial<TeamCustomRole> = {}): TeamCustomRole => ({
  id,
  teamId: "team",
  name: id,
  color: "#3366cc",
  position: 0,
  permissions: {
    administrator: false,
    manageChannels: false,
    manageMembers: false,
    manageRoles: false,
    manageTeam: false,
  },
  isEveryone: false,
  createdAt: maja.createdAt,
  updatedAt: maja.updatedAt,
  ...more,
});
