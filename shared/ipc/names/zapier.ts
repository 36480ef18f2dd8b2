import type { NamesOf } from "../requests";

export const zapierNames: NamesOf<"zapier"> = {
  getTeamView: "service",
  listGrants: "service",
  revokeGrant: "service",
  listDeliveries: "service",
  deleteSubscription: "service",
};
