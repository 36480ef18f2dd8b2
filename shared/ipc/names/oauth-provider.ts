import type { NamesOf } from "../requests";

export const oauthProviderNames: NamesOf<"oauthProvider"> = {
  getRequest: true,
  approve: true,
  deny: true,
  listGrants: true,
  revokeGrant: true,
};
