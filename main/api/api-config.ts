import { net } from "electron";
import { getApiBaseUrl } from "./base-url";
import { recordApiOutcome } from "./network-state";
import type { ApiConnection } from "./request";

/** What every request to the service needs. Requests of a signed-in user also need the session's token. */
export const getApiConfig = (): ApiConnection => ({
  baseUrl: getApiBaseUrl(),
  isOnline: () => net.isOnline(),
  onNetworkOutcome: recordApiOutcome,
});
