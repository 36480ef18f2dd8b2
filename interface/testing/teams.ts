import type { Team } from "@shared/teams/teams";
import { maja } from "./bridge";

/** A top-level team of which the user is a member, named as its id. */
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
