import type { CompanyActivityListResponse } from "@shared/company/activity";
import type { OrgMembership, OrgPolicy } from "@shared/company/organisation";
import { isServiceInTrouble } from "@shared/errors/connectivity";
import type { Team } from "@shared/teams/teams";
import { isDepartment } from "@shared/teams/workspace";
import { fetchTeamSubtree, teamSubtreeCache } from "../core/teams/data/subtree";
import { createResource } from "../data/resource";
import { retryLater } from "../data/retry-later";
import { isRefusal } from "./refusals";

export interface SummaryParts {
  /** The teams directly below the company. */
  departments: readonly Team[];
  memberships: readonly OrgMembership[];
  policy: OrgPolicy | null;
  activity: CompanyActivityListResponse | null;
}

export interface CompanySummary extends SummaryParts {
  /** Parts that could never be loaded, with their errors. They are empty for that reason only. */
  unread: ReadonlyMap<keyof SummaryParts, unknown>;
}

const EMPTY_PARTS: SummaryParts = { departments: [], memberships: [], policy: null, activity: null };

export const EMPTY_COMPANY_SUMMARY: CompanySummary = {
  ...EMPTY_PARTS,
  unread: new Map((["departments", "memberships", "policy", "activity"] as const).map((part) => [part, null])),
};

const ACTIVITY_LIMIT = 30;

/** By the company's id. Screens read it through `useCompany`. */
export const companySummary = createResource<string, CompanySummary>({
  keyOf: (rootTeamId) => rootTeamId,
  teamOf: (rootTeamId) => rootTeamId,
  initial: EMPTY_COMPANY_SUMMARY,
  read(rootTeamId, held) {
    if (held) {
      teamSubtreeCache.outdate(rootTeamId);
    }
    return fetchCompanySummary(rootTeamId, held);
  },
});

export const departmentsAmong = (teams: readonly Team[], rootTeamId: string): Team[] =>
  teams.filter((team) => team.parentTeamId === rootTeamId && isDepartment(team));

/** If a part can't be loaded, its old value is kept. */
export async function fetchCompanySummary(rootTeamId: string, held = EMPTY_COMPANY_SUMMARY): Promise<CompanySummary> {
  const unread = new Map<keyof SummaryParts, unknown>();
  const read = <Part extends keyof SummaryParts>(part: Part, answer: Promise<SummaryParts[Part]>) =>
    answer.catch((failure): SummaryParts[Part] => {
      if (isRefusal(failure)) {
        return EMPTY_PARTS[part];
      }
      if (held.unread.has(part)) {
        unread.set(part, failure);
        if (isServiceInTrouble(failure)) {
          retryLater();
        }
      }
      return held[part];
    });
  const [departments, memberships, policy, activity] = await Promise.all([
    read(
      "departments",
      fetchTeamSubtree(rootTeamId).then((teams) => departmentsAmong(teams, rootTeamId)),
    ),
    read(
      "memberships",
      window.org.listMemberships(rootTeamId).then((answer) => answer.memberships),
    ),
    read("policy", window.org.getPolicy(rootTeamId)),
    read("activity", window.org.listActivity(rootTeamId, { limit: ACTIVITY_LIMIT })),
  ]);
  return { departments, memberships, policy, activity, unread };
}
