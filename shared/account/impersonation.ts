import { z } from "zod";
import { dateTime, id, text, webAddress } from "../common/fields";

export const STAFF_IMPERSONATION_API_MISMATCH_MESSAGE =
  "This impersonation link belongs to another Tarnivex service. Open it in a client of that service.";
export const STAFF_IMPERSONATION_SIGN_IN_FIRST_MESSAGE =
  "Sign in to your staff account first, then open the impersonation link again.";
export const STAFF_IMPERSONATION_INVALID_TOKEN_MESSAGE =
  "This impersonation link did not give access to its user. Open a new link from the staff console.";
export const STAFF_IMPERSONATION_LINK_EXPIRED_MESSAGE =
  "This impersonation link has expired. Open a new link from the staff console.";
export const STAFF_IMPERSONATION_LINK_INVALID_MESSAGE =
  "This impersonation link is invalid. Open a new link from the staff console.";
export const STAFF_IMPERSONATION_EXCHANGE_FAILED_MESSAGE =
  "The service could not open this impersonation link. Try again, or open a new link from the staff console.";

const exchangeCode = text(1);

/** The staff member, the user they are shown as, and the end of the impersonation. */
const impersonation = {
  targetUserId: id,
  targetUsername: text(1),
  actorUserId: id,
  sessionId: id,
  expiresAt: z.iso.datetime({ offset: true }),
};

export const staffImpersonationDeepLinkQuerySchema = z.object({
  ...impersonation,
  exchangeCode,
  apiBaseUrl: webAddress,
});
export type StaffImpersonationLink = z.infer<typeof staffImpersonationDeepLinkQuerySchema>;

export const staffImpersonationExchangeRequestSchema = z.object({ sessionId: id, exchangeCode });

export const staffImpersonationExchangeResponseSchema = z.object({
  ...impersonation,
  expiresAt: dateTime,
  accessToken: z.string(),
  apiBaseUrl: webAddress,
});
export type StaffImpersonationExchange = z.infer<typeof staffImpersonationExchangeResponseSchema>;

const impersonationStateSchema = z.object({ active: z.literal(true), ...impersonation });
/** What the interface learns while a staff member is shown as another user. */
export type ImpersonationState = z.infer<typeof impersonationStateSchema>;

/** The host and path of the link that starts an impersonation. */
export const STAFF_IMPERSONATION_PATH = "staff/impersonate";

export const normalizeTarnivexPath = ({ protocol, host, pathname }: URL): string | null =>
  protocol === "tarnivex:" ? (host + pathname).replace(/\/$/, "") : null;

export const isStaffImpersonationDeepLinkExpired = (expiresAt: string): boolean => Date.parse(expiresAt) <= Date.now();

type StaffImpersonationLinkResult =
  | { ok: true; link: StaffImpersonationLink }
  /** After the first two reasons the link is treated as a link of another kind. The user is told about the others. */
  | { ok: false; reason: "invalid_url" | "wrong_path" | "missing_params" | "expired" };

export function parseStaffImpersonationDeepLink(address: string): StaffImpersonationLinkResult {
  if (!URL.canParse(address)) {
    return { ok: false, reason: "invalid_url" };
  }
  const url = new URL(address);
  if (normalizeTarnivexPath(url) !== STAFF_IMPERSONATION_PATH) {
    return { ok: false, reason: "wrong_path" };
  }
  const names = Object.keys(staffImpersonationDeepLinkQuerySchema.shape);
  const given = Object.fromEntries(names.map((name) => [name, url.searchParams.get(name) ?? ""]));
  const { data: link } = staffImpersonationDeepLinkQuerySchema.safeParse(given);
  if (!link) {
    return { ok: false, reason: "missing_params" };
  }
  return isStaffImpersonationDeepLinkExpired(link.expiresAt) ? { ok: false, reason: "expired" } : { ok: true, link };
}

/** Whether two API addresses belong to the same service. Ignores the case of the host and a slash at the end. */
export function isSameApiBaseUrl(one: string, other: string): boolean {
  const normalize = (address: string) => (URL.canParse(address) ? new URL(address).href : address).replace(/\/$/, "");
  return normalize(one) === normalize(other);
}
