import { z } from "zod";

export function decodeBase64Url(value: string): string {
  const binary = atob(value.replaceAll("-", "+").replaceAll("_", "/"));
  return new TextDecoder().decode(Uint8Array.from(binary, (byte) => byte.charCodeAt(0)));
}

const payloadSchema = z.record(z.string(), z.unknown());

/** Reads the content of an access token without checking its signature. Only the service can check that. */
export function decodeJwtPayload(token: string): Record<string, unknown> | null {
  const [, payload] = token.split(".");
  if (payload === undefined) {
    return null;
  }
  try {
    return payloadSchema.safeParse(JSON.parse(decodeBase64Url(payload))).data ?? null;
  } catch {
    return null;
  }
}

const impersonationClaimsSchema = z.object({
  imp: z.literal(true),
  /** The id of the staff member. */
  act: z.string(),
  /** The id of the user that the staff member is shown as. */
  sub: z.string(),
  /** The id of the impersonation session. */
  sid: z.string(),
  /** In seconds. */
  exp: z.number().optional().catch(undefined),
});
export type ImpersonationClaims = z.infer<typeof impersonationClaimsSchema>;

export const parseImpersonationClaimsFromJwt = (token: string): ImpersonationClaims | null =>
  impersonationClaimsSchema.safeParse(decodeJwtPayload(token)).data ?? null;

/** A token without an expiry time never expires. */
export function isJwtExpired(token: string, now = Date.now()): boolean {
  const exp = decodeJwtPayload(token)?.exp;
  return typeof exp === "number" && exp * 1000 <= now;
}
