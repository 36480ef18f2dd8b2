import { codes } from "./table";

/** Account e-mail addresses: sign-up, verification, change, delivery. */
export const AUTH_EMAIL_ERROR_CODES = codes(
  "EMAIL_ALREADY_EXISTS",
  "EMAIL_ALREADY_VERIFIED",
  "EMAIL_NOT_VERIFIED",
  "EMAIL_CHANGE_NOT_ALLOWED",
  "EMAIL_CHANGE_TOKEN_INVALID",
  "EMAIL_CHANGE_PENDING",
  "EMAIL_CHANGE_SAME_AS_CURRENT",
  "EMAIL_DELIVERY_FAILED",
  "EMAIL_DISPOSABLE",
  "EMAIL_NOT_DELIVERABLE",
);
