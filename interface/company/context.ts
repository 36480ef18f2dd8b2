import type { CompanyActivityListResponse } from "@shared/company/activity";
import type { OrgMembership, OrgPolicy } from "@shared/company/organisation";
import type { Team } from "@shared/teams/teams";
import { isDepartment } from "@shared/teams/workspace";
import { readStoredText } from "../base/stored-text";
import { fetchTeamSubtree } from "../core/teams/data/subtree";
import { createAccountCache, registerTeamCache } from "../data/client-caches";

export interface CompanySummary {
  /** Those right under the company. */
  departments: readonly Team[];
  memberships: readonly OrgMembership[];
  policy: OrgPolicy | null;
  activity: CompanyActivityListResponse | null;
}

export const EMPTY_COMPANY_SUMMARY: CompanySummary = { departments: [], memberships: [], policy: null, activity: null };

const ACTIVITY_LIMIT = 30;

export const companySummaryCache = createAccountCache<CompanySummary>();
registerTeamCache(companySummaryCache.invalidate);

/** For the device, not for one account: a company that isn't the user's loses to the first that is. */
export const PREFERRED_COMPANY_KEY = "tarnivex:preferred-company-root";

export const readPreferredRootTeamId = (): string | null => readStoredText(PREFERRED_COMPANY_KEY);

export function resolveActiveCompanyRootId(
  companies: readonly Pick<Team, "id">[],
  routeRootTeamId: string | null | undefined,
  preferredRootTeamId: string | null | undefined,
): string | null {
  const ids = companies.map(({ id }) => id);
  return [routeRootTeamId, preferredRootTeamId].find((id) => id && ids.includes(id)) ?? ids[0] ?? null;
}

/** Not every member may read every part, so each is empty by itself where it fails. */
export async function fetchCompanySummary(rootTeamId: string): Promise<CompanySummary> {
  const [members, policy, activity, subtree] = await Promise.all([
    window.org.listMemberships(rootTeamId).catch(() => null),
    window.org.getPolicy(rootTeamId).catch(() => null),
    window.org.listActivity(rootTeamId, { limit: ACTIVITY_LIMIT }).catch(() => null),
    fetchTeamSubtree(rootTeamId).catch(() => []),
  ]);
  return {
    departments: subtree.filter((team) => team.parentTeamId === rootTeamId && isDepartment(team)),
    memberships: members?.memberships ?? [],
    policy,
    activity,
  };
}
