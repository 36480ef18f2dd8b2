import type { NamesOf } from "../requests";

export const oauthProviderNames: NamesOf<"oauthProvider"> = {
  getRequest: "service",
  approve: "service",
  deny: "service",
  listGrants: "service",
  revokeGrant: "service",
};
