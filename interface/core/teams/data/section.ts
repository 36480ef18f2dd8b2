import { onTeamsDataChanged, type TeamsChanged } from "../../../data/data-events";
import { createResource } from "../../../data/resource";
import { reuseUnchanged } from "../../../data/reuse-unchanged";

type Scope = NonNullable<TeamsChanged["scope"]>;

/**
 * Whether an event concerns this part of a team. Without a scope, it is about the team's own fields. A deleted team
 * can't be read.
 */
export const announces = ({ teamId, scope = "core", deleted }: TeamsChanged, id: string, scopes: readonly Scope[]) =>
  teamId === id && !deleted && (scope === "full" || scopes.includes(scope));

const outdaters = new Set<(teamId: string) => void>();

export const registerTeamSection = (outdate: (teamId: string) => void): void => void outdaters.add(outdate);

/** Marks all data of a team as outdated. What is on screen stays until the new data has arrived. */
export function invalidateTeamDetailCache(teamId: string): void {
  for (const outdate of outdaters) {
    outdate(teamId);
  }
}

/** A part of a team's data, by team id. Reloaded after events with one of these scopes. */
export function createTeamSection<Value>(
  scopes: readonly Scope[],
  initial: Value,
  read: (teamId: string, held: Value | undefined) => Promise<Value>,
) {
  const section = createResource<string, Value, TeamsChanged>({
    keyOf: (teamId) => teamId,
    teamOf: (teamId) => teamId,
    initial,
    read,
    changedBy: onTeamsDataChanged,
    concerns: (change, teamId) => announces(change, teamId, scopes),
  });
  registerTeamSection(section.outdate);
  return section;
}

/** Unchanged records, and unchanged lists, stay the same objects. So polling doesn't cause a redraw. */
export const createTeamListSection = <Item extends { id: string }>(
  scopes: readonly Scope[],
  read: (teamId: string) => Promise<readonly Item[]>,
) =>
  createTeamSection<readonly Item[]>(scopes, [], async (teamId, held) =>
    reuseUnchanged(await read(teamId), held, ({ id }) => id),
  );
