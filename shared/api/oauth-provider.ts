import {
  approveOAuthRequestSchema,
  oauthDecisionResponseSchema,
  oauthGrantsResponseSchema,
  oauthRequestSchema,
} from "../integrations/outside-apps";
import { domain, op } from "./operation";

const decision = { answer: oauthDecisionResponseSchema };

/** Access for apps of other vendors: their requests, and the access they have been given. */
export const oauthProviderApi = domain("oauthProvider", {
  getRequest: op("GET /oauth/requests/:requestId", { answer: oauthRequestSchema }),
  approve: op("POST /oauth/requests/:requestId/approve", {
    body: approveOAuthRequestSchema,
    ...decision,
    checked: true,
  }),
  deny: op("POST /oauth/requests/:requestId/deny", decision),
  listGrants: op("GET /oauth/grants", { answer: oauthGrantsResponseSchema }),
  revokeGrant: op("DELETE /oauth/grants/:grantId", { gone: "OAUTH_GRANT_NOT_FOUND" }),
});
