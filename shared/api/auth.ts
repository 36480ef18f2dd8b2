import { userProfileSchema } from "../account/profile";
import {
  authLoginResponseSchema,
  authTokensSchema,
  loginRequestSchema,
  refreshTokenRequestSchema,
  registerRequestSchema,
} from "../account/sign-in";
import { messageResponseSchema } from "../common/message";
import { domain, op } from "./operation";

/** Called by the session alone: the interface reaches these through the requests of `AuthRequests`. */
export const authApi = domain("auth", {
  register: op("POST /auth/register", {
    body: registerRequestSchema,
    answer: authTokensSchema,
    anonymous: true,
    suppressUnauthorized: true,
  }),
  login: op("POST /auth/login", {
    body: loginRequestSchema,
    answer: authLoginResponseSchema,
    anonymous: true,
    suppressUnauthorized: true,
  }),
  refresh: op("POST /auth/refresh", { body: refreshTokenRequestSchema, answer: authTokensSchema, anonymous: true }),
  logout: op("POST /auth/logout", { body: refreshTokenRequestSchema, answer: messageResponseSchema, anonymous: true }),
  me: op("GET /auth/me", { answer: userProfileSchema }),
});
