/*
 * Creates the five accounts and the Spring launch team, and offers the lookups by email and by
 * team name that other seeds use to get ids. The accounts come first, because founding the team
 * needs the ids of Maja, Priya and Jonas. Tomás and Aiko get an account but no place in this team.
 */
import { type Account, accounts, findByEmail, hashPassword, randomSecret } from "../accounts";
import { foundTeam } from "../domains/team-founding";
import { newMember } from "../domains/team-members";
import { type Team, teams } from "../domains/team-records";
import { refuse } from "../refusal";
import type { Service } from "../state";
import { pastDay } from "./days";

const PEOPLE = [
  { email: "maja@harbourcycles.com", username: "maja", displayName: "Maja Lindqvist", bio: "Runs Harbour Cycles." },
  { email: "priya@harbourcycles.com", username: "priya", displayName: "Priya Nair", bio: null },
  { email: "jonas@harbourcycles.com", username: "jonas", displayName: "Jonas Weber", bio: null },
  { email: "tomas@harbourcycles.com", username: "tomas", displayName: "Tomás Rivera", bio: null },
  { email: "aiko@cargoparts.example", username: "aiko", displayName: "Aiko Tanaka", bio: "Cargo bike parts." },
] as const;

/**
 * These constants depend on the order of PEOPLE. A person inserted in the middle would shift the
 * ones after it, so new people belong at the end.
 */
export const MAJA = PEOPLE[0].email;
export const PRIYA = PEOPLE[1].email;
export const JONAS = PEOPLE[2].email;
export const TOMAS = PEOPLE[3].email;
export const AIKO = PEOPLE[4].email;
export const SPRING_LAUNCH = "Spring launch";
export const HARBOUR_CYCLES = "Harbour Cycles";

export function seedPeople(service: Service): void {
  const joinedAt = pastDay(-200, "09:00");
  for (const person of PEOPLE) {
    const toldPassword = randomSecret(9);
    const passwordHash = hashPassword(toldPassword);
    // Tomás is the one account whose email address is not verified.
    const emailVerifiedAt = person.email === TOMAS ? null : joinedAt;
    const account = { ...person, toldPassword, passwordHash, emailVerifiedAt, createdAt: joinedAt };
    accounts.insert(service, { owner: "", team: null }, account);
  }
  // The joining time is passed along, so the memberships are as old as the accounts, 200 days.
  const mates = [PRIYA, JONAS].map((email) => newMember(findPerson(service, email).id, "member", { joinedAt }));
  const team = { name: SPRING_LAUNCH, lifeContext: "business", createdAt: joinedAt } as const;
  foundTeam(service, findPerson(service, MAJA).id, team, mates);
}

/**
 * Refuses with 404 instead of returning undefined, so a seed that runs too early stops here.
 */
export const findPerson = (service: Service, email: string): Account =>
  findByEmail(service, email) ?? refuse(404, "NOT_FOUND");

/**
 * Compares the exact name and takes the first match if several teams share it.
 */
export const findTeamNamed = (service: Service, name: string): Team =>
  teams.all(service).find(({ record }) => record.name === name)?.record ?? refuse(404, "TEAM_NOT_FOUND");
