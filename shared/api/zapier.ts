import { teamOAuthGrantsResponseSchema } from "../integrations/outside-apps";
import { zapierDeliveriesResponseSchema, zapierTeamViewSchema } from "../integrations/zapier";
import { EVENT_CATALOG_HEADERS } from "./event-catalog";
import { domain, op } from "./operation";

const headers = EVENT_CATALOG_HEADERS;

export const zapierApi = domain("zapier", {
  getTeamView: op("GET /teams/:teamId/integrations/zapier", { answer: zapierTeamViewSchema, headers }),
  listGrants: op("GET /teams/:teamId/integrations/zapier/grants", { answer: teamOAuthGrantsResponseSchema, headers }),
  /** Removes this team's access. The grant ends when no team is left. */
  listDeliveries: op("GET /teams/:teamId/integrations/zapier/subscriptions/:subscriptionId/deliveries", {
    answer: zapierDeliveriesResponseSchema,
    headers,
  }),
  deleteSubscription: op("DELETE /teams/:teamId/integrations/zapier/subscriptions/:subscriptionId", {
    gone: "HOOK_NOT_FOUND",
    headers,
  }),
  revokeGrant: op("DELETE /teams/:teamId/integrations/zapier/grants/:grantId", {
    gone: "OAUTH_GRANT_NOT_FOUND",
    headers,
  }),
});
