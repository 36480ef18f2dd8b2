import type { NamesOf } from "../requests";

export const zapierNames: NamesOf<"zapier"> = {
  getTeamView: true,
  listGrants: true,
  revokeGrant: true,
  listDeliveries: true,
  deleteSubscription: true,
};
