import { createHash, randomBytes, scryptSync, timingSafeEqual } from "node:crypto";
import { oauthProviderSchema } from "@shared/account/oauth";
import { userProfileSchema } from "@shared/account/profile";
import type { AuthTokens } from "@shared/account/sign-in";
import { dateTime, id } from "@shared/common/fields";
import { resolveUserPrimaryLabel } from "@shared/teams/people";
import { z } from "zod";
import { newId } from "./ids";
import { Records } from "./records";
import { refuse } from "./refusal";
import type { Service } from "./state";

const accountSchema = userProfileSchema.extend({
  /** Null for users who only sign in through a provider. */
  passwordHash: z.string().nullable(),
  /** The password of a demonstration account, which is printed at each start. */
  toldPassword: z.string().nullable(),
  linkedProviders: z.array(oauthProviderSchema).default([]),
  wrongPasswords: z.int().default(0),
  lockedUntil: dateTime.nullable().default(null),
  /** The secret in the user's authenticator app. A new one only replaces it after a code from the app was entered. */
  totpSecret: z.string().nullable().default(null),
  newTotpSecret: z.string().nullable().default(null),
  usedTotpCode: z.string().nullable().default(null),
  recoveryCodes: z.array(z.string()).default([]),
});
export type Account = z.infer<typeof accountSchema>;

export const accounts = new Records("accounts", accountSchema, { missing: "NOT_FOUND" });

const tokenSchema = z.object({
  id,
  kind: z.enum(["access", "refresh", "verify-email", "reset-password", "trusted-device"]),
  hash: z.string(),
  /** Stays the same when the tokens of a sign-in are refreshed. */
  sessionId: id,
  expiresAt: dateTime,
});
type TokenKind = z.infer<typeof tokenSchema>["kind"];

export const tokens = new Records("tokens", tokenSchema, { missing: "TOKEN_INVALID" });

const DAY_SECONDS = 86_400;

const hashToken = (token: string) => createHash("sha256").update(token).digest("base64url");

export const randomSecret = (bytes = 32): string => randomBytes(bytes).toString("base64url");

/** A quarter of the default cost, because every test run hashes the passwords of its users. */
const HASH_COST = { N: 4096 };

export function hashPassword(password: string, salt = randomSecret(16)): string {
  return `${salt}:${scryptSync(password, salt, 32, HASH_COST).toString("base64url")}`;
}

export function isPassword({ passwordHash }: Account, password: string): boolean {
  if (passwordHash === null) {
    return false;
  }
  const [salt] = passwordHash.split(":");
  return timingSafeEqual(Buffer.from(hashPassword(password, salt)), Buffer.from(passwordHash));
}

export function findByEmail(service: Service, email: string): Account | undefined {
  const wanted = email.toLowerCase();
  return accounts.all(service).find(({ record }) => record.email.toLowerCase() === wanted)?.record;
}

/** The name that other users see. */
export function nameOf(service: Service, userId: string): string {
  const account = accounts.find(service, userId)?.record;
  return account ? resolveUserPrimaryLabel(account.displayName, account.username) : "";
}

export function issueToken(
  service: Service,
  userId: string,
  { secret = randomSecret(), ...token }: { kind: TokenKind; seconds: number; sessionId?: string; secret?: string },
): string {
  const expiresAt = new Date(Date.now() + token.seconds * 1000).toISOString();
  const draft = { kind: token.kind, hash: hashToken(secret), sessionId: token.sessionId ?? newId(), expiresAt };
  tokens.insert(service, { owner: userId, team: null }, draft);
  return secret;
}

/** Issues the tokens of a session. Also deletes tokens that expired more than a day ago. */
export function openSession(service: Service, userId: string, sessionId = newId()): AuthTokens {
  const dayAgo = new Date(Date.now() - DAY_SECONDS * 1000).toISOString();
  for (const row of tokens.all(service).filter(({ record }) => record.expiresAt < dayAgo)) {
    tokens.remove(service, row);
  }
  const expiresIn = service.accessSeconds;
  return {
    accessToken: issueToken(service, userId, { kind: "access", seconds: expiresIn, sessionId }),
    refreshToken: issueToken(service, userId, { kind: "refresh", seconds: 90 * DAY_SECONDS, sessionId }),
    expiresIn,
  };
}

export function findToken(service: Service, kind: TokenKind, secret: string) {
  const hash = hashToken(secret);
  return tokens.all(service).find(({ record }) => record.kind === kind && record.hash === hash);
}

export function acceptToken(service: Service, kind: TokenKind, secret: string) {
  const row = findToken(service, kind, secret);
  // A 401 tells the client that its session has ended. An invalid link from an email doesn't mean that.
  const status = kind === "access" || kind === "refresh" ? 401 : 400;
  if (!row) {
    return refuse(status, "TOKEN_INVALID");
  }
  return row.record.expiresAt > new Date().toISOString() ? row : refuse(status, "TOKEN_EXPIRED");
}

export function endSession(service: Service, sessionId: string): void {
  for (const row of tokens.all(service).filter(({ record }) => record.sessionId === sessionId)) {
    tokens.remove(service, row);
  }
}

export function authenticate(service: Service, authorization: string | undefined): Account {
  const [, secret] = /^Bearer (.+)$/.exec(authorization ?? "") ?? [];
  if (!secret) {
    return refuse(401, "UNAUTHORIZED");
  }
  return accounts.find(service, acceptToken(service, "access", secret).owner)?.record ?? refuse(401, "TOKEN_INVALID");
}
