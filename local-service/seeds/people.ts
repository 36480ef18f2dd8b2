import { type Account, accounts, findByEmail, hashPassword, randomSecret } from "../accounts";
import { refuse } from "../refusal";
import type { Service } from "../state";
import { type Team, teams } from "../teams";

const PEOPLE = [
  { email: "maja@harbourcycles.com", username: "maja", displayName: "Maja Lindqvist", bio: "Runs Harbour Cycles." },
  { email: "priya@harbourcycles.com", username: "priya", displayName: "Priya Nair", bio: null },
  { email: "jonas@harbourcycles.com", username: "jonas", displayName: "Jonas Weber", bio: null },
] as const;

export const MAJA = PEOPLE[0].email;
export const PRIYA = PEOPLE[1].email;
export const JONAS = PEOPLE[2].email;
export const SPRING_LAUNCH = "Spring launch";

export function seedPeople(service: Service): void {
  const members = PEOPLE.map((person, index) => {
    const toldPassword = randomSecret(9);
    const joined = new Date(Date.now() - 200 * 86_400_000).toISOString();
    const { id } = accounts.insert(
      service,
      { owner: "", team: null },
      { ...person, toldPassword, passwordHash: hashPassword(toldPassword), emailVerifiedAt: joined, createdAt: joined },
    );
    return { userId: id, role: index === 0 ? "owner" : "member" };
  });
  teams.insert(
    service,
    { owner: members[0]?.userId ?? "", team: null },
    { name: SPRING_LAUNCH, lifeContext: "business", members },
  );
}

export const findPerson = (service: Service, email: string): Account =>
  findByEmail(service, email) ?? refuse(404, "NOT_FOUND");

export const findTeamNamed = (service: Service, name: string): Team =>
  teams.all(service).find(({ record }) => record.name === name)?.record ?? refuse(404, "TEAM_NOT_FOUND");
