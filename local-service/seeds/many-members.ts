/*
 * Creates numbered accounts in one batch and then joins them to an existing team, in that order
 * because the memberships need the ids of the stored accounts.
 */
import { type Account, accounts } from "../accounts";
import { newMember } from "../domains/team-members";
import { setMembers } from "../domains/team-people";
import { teams } from "../domains/team-records";
import { refuse } from "../refusal";
import type { Service } from "../state";

/** Adds members called "Person 7" and so on. The numbers continue after the existing accounts. */
export function seedManyMembers(service: Service, teamId: string, count: number): Account[] {
  const team = teams.find(service, teamId)?.record ?? refuse(404, "TEAM_NOT_FOUND");
  // Counted before the insert. With 5 accounts present and a count of 3, the new ones are person6,
  // person7 and person8.
  const first = accounts.all(service).length + 1;
  const drafts = Array.from({ length: count }, (_, index) => {
    const username = `person${first + index}`;
    return { username, email: `${username}@example.com`, displayName: `Person ${first + index}` };
  });
  const people = accounts.insertMany(service, { owner: "", team: null }, drafts);
  // The list holds the present members too, followed by the new ones.
  setMembers(service, team, [...team.members, ...people.map(({ id }) => newMember(id, "member"))]);
  return people;
}
