/** Set by the build. Without it, the client has no links to the web site. */
declare const COMPILED_WEB_BASE_URL: string | undefined;
declare const COMPILED_SUPPORT_EMAIL: string | undefined;
declare const COMPILED_API_BASE_URL: string | undefined;

/** The origin of the service's API, with which copied links start, or "". */
export const API_ORIGIN =
  URL.parse(typeof COMPILED_API_BASE_URL === "string" ? COMPILED_API_BASE_URL : "")?.origin ?? "";

/** The address of the service's web site without a slash at the end, or "". */
export const WEB_BASE_URL = (typeof COMPILED_WEB_BASE_URL === "string" ? COMPILED_WEB_BASE_URL : "").replace(/\/$/, "");

export const USER_TROUBLESHOOTING_RUNBOOK_URL = WEB_BASE_URL && `${WEB_BASE_URL}/runbooks`;
export const USER_TROUBLESHOOTING_RUNBOOK_LABEL = "Troubleshooting guide";

/** The support address for people who can't sign in, or "". */
export const SUPPORT_EMAIL = typeof COMPILED_SUPPORT_EMAIL === "string" ? COMPILED_SUPPORT_EMAIL : "";
