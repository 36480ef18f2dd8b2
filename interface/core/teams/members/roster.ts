import type { UserSearchResult } from "@shared/account/profile";
import type { TeamMember } from "@shared/teams/members";
import type { Team } from "@shared/teams/teams";
import { createAccountCache, currentAccountSession } from "../../../data/client-caches";
import { filterByQuery } from "../../../kit/fields/list-search";
import { MENTION_MIN_QUERY_LENGTH, teamMembersToMentionUsers } from "../../../kit/mentions/people";
import { fetchTeamMembers } from "../data/sections";
import { normalizeEmail } from "./display";

export const ROSTER_TTL_MS = 60_000;

interface Memberships {
  teams: readonly Team[];
  membersByTeamId: ReadonlyMap<string, readonly TeamMember[]>;
}

/** People from the user's other teams who aren't in this one. Only rejects if the teams can't be listed. */
export const loadInviteTeammateRoster = async (excludeTeamId: string): Promise<UserSearchResult[]> =>
  teammatesFromMemberships(await loadMembershipSnapshot(), excludeTeamId);

/** The members of all the user's teams, including the user. */
export async function loadTeammateMentionDirectory(): Promise<Memberships & { users: UserSearchResult[] }> {
  const memberships = await loadMembershipSnapshot();
  return { ...memberships, users: teammatesFromMemberships(memberships, "") };
}

const SNAPSHOT_KEY = "all";
const snapshots = createAccountCache<Memberships>({ staleMs: ROSTER_TTL_MS, maxAgeMs: ROSTER_TTL_MS });

async function loadMembershipSnapshot(): Promise<Memberships> {
  const held = snapshots.get(SNAPSHOT_KEY);
  if (held && snapshots.isFresh(held)) {
    return held.value;
  }
  const begunIn = currentAccountSession();
  const { teams } = await window.teams.list({});
  // If a team's members can't be loaded, there are just fewer suggestions.
  const members = await Promise.all(
    teams.map(async ({ id }) => [id, await fetchTeamMembers(id).catch(() => [])] as const),
  );
  const snapshot = { teams, membersByTeamId: new Map<string, readonly TeamMember[]>(members) };
  if (begunIn === currentAccountSession()) {
    snapshots.set(SNAPSHOT_KEY, snapshot);
  }
  return snapshot;
}

function teammatesFromMemberships({ membersByTeamId }: Memberships, excludeTeamId: string): UserSearchResult[] {
  const excluded = new Set(membersByTeamId.get(excludeTeamId)?.map(({ userId }) => userId));
  const others = [...membersByTeamId.values()].flat().filter(({ userId }) => !excluded.has(userId));
  return mergeUserSearchResults([teamMembersToMentionUsers(others)]);
}

/** Lists everyone once, at their first position. Missing fields are filled in from later records. */
export function mergeUserSearchResults(groups: readonly (readonly UserSearchResult[])[]): UserSearchResult[] {
  const merged = new Map<string, UserSearchResult>();
  for (const user of groups.flat()) {
    const first = merged.get(user.id) ?? user;
    merged.set(user.id, {
      id: user.id,
      username: first.username || user.username,
      displayName: first.displayName ?? user.displayName,
      email: first.email.trim() || user.email.trim(),
      avatarUrl: first.avatarUrl ?? user.avatarUrl,
    });
  }
  return [...merged.values()];
}

interface Exclusions {
  excludedUserIds?: ReadonlySet<string>;
  /** In the format of `normalizeEmail`. */
  excludedEmails?: ReadonlySet<string>;
}

export function filterUserSearchResults(
  users: readonly UserSearchResult[],
  query: string,
  { excludedUserIds, excludedEmails }: Exclusions = {},
): UserSearchResult[] {
  if (query.trim().length < MENTION_MIN_QUERY_LENGTH) {
    return [];
  }
  return filterByQuery(users, query, ({ username, displayName, email }) => [username, displayName, email]).filter(
    ({ id, email }) => !excludedUserIds?.has(id) && !(email && excludedEmails?.has(normalizeEmail(email))),
  );
}
