import type { Team } from "@shared/teams/teams";
import { readStoredText } from "../base/stored-text";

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
