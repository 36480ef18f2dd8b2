import {
  staffImpersonationExchangeRequestSchema,
  staffImpersonationExchangeResponseSchema,
} from "../account/impersonation";
import { domain, op } from "./operation";

/** Called by the session alone. */
export const impersonationApi = domain("impersonation", {
  exchange: op("POST /staff/impersonation/exchange", {
    body: staffImpersonationExchangeRequestSchema,
    answer: staffImpersonationExchangeResponseSchema,
    anonymous: true,
    suppressUnauthorized: true,
  }),
  /** Sent with the token that it ends. */
  release: op("POST /staff/impersonation/release", { suppressUnauthorized: true }),
});
