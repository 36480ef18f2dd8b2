import { openSession } from "./accounts";
import { findPerson } from "./seeds/people";
import type { RunningService } from "./server";

/** Signs in a user of the demonstration. Returns the options for an API client. */
export function signedInAs({ service, apiBaseUrl }: RunningService, email: string) {
  const { accessToken } = openSession(service, findPerson(service, email).id);
  return { baseUrl: apiBaseUrl, getAccessToken: () => accessToken };
}
