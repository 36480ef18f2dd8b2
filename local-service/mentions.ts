import { accounts } from "./accounts";
import type { Service } from "./state";

/** Returns the members of the team whom a text mentions, such as "@priya". */
export function mentionsIn(service: Service, teamId: string | null, text: string) {
  const named = new Set(Array.from(text.matchAll(/@(\w+)/g), ([, name]) => name?.toLowerCase()));
  return (teamId ? service.membersOf(teamId) : [])
    .map(({ userId }) => ({ userId, username: accounts.find(service, userId)?.record.username ?? "" }))
    .filter(({ username }) => named.has(username.toLowerCase()));
}
