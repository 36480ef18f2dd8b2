import { openSession } from "./accounts";
import { findPerson } from "./seeds/people";
import type { RunningService } from "./server";

/** What a client of the service needs to speak for one of the demonstration's people, in a new session. */
export function signedInAs({ service, apiBaseUrl }: RunningService, email: string) {
  const { accessToken } = openSession(service, findPerson(service, email).id);
  return { baseUrl: apiBaseUrl, getAccessToken: () => accessToken };
}
