import type { Team } from "@shared/teams/teams";
import { readStoredText } from "../base/stored-text";

/** Stored for the device, not for each account. If the user isn't in that company, their first one is used. */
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
