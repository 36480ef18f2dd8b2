import {
  staffImpersonationExchangeRequestSchema,
  staffImpersonationExchangeResponseSchema,
} from "../account/impersonation";
import { domain, op } from "./operation";

/** Only the main process sends these requests. */
export const impersonationApi = domain("impersonation", {
  exchange: op("POST /staff/impersonation/exchange", {
    body: staffImpersonationExchangeRequestSchema,
    answer: staffImpersonationExchangeResponseSchema,
    anonymous: true,
    suppressUnauthorized: true,
  }),
  /** Sent with the token of the impersonation that it ends. */
  release: op("POST /staff/impersonation/release", { suppressUnauthorized: true }),
});
