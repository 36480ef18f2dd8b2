/*
 * Describes the requests and answers for confirming a sign-in with a second factor, and for
 * managing authenticator apps, passkeys, recovery codes and trusted devices. The answer to a
 * challenge carries its id, a method and the proof for that method, and is met with the auth
 * tokens. A passkey can also sign in without a password, which uses a `loginChallengeId` instead
 * of a `challengeId`. The field rules at the top are shared, so a change to one of them affects
 * several requests.
 */
import { z } from "zod";
import { count, dateTime, email, id, text, webAddress } from "../common/fields";
import { authTokensSchema, passkeyPayload } from "./sign-in";

export const mfaPasskeySchema = z.object({
  id: z.string(),
  name: z.string(),
  createdAt: dateTime,
  lastUsedAt: dateTime.nullable(),
});
export type MfaPasskey = z.infer<typeof mfaPasskeySchema>;

export const mfaStateSchema = z.object({
  enabled: z.boolean(),
  totpEnabled: z.boolean(),
  passkeys: z.array(mfaPasskeySchema),
  recoveryCodesRemaining: count,
});
export type MfaState = z.infer<typeof mfaStateSchema>;

/** A code from an authenticator app. */
const totpCode = text(6, 8);
/** A code from an authenticator app or a recovery code. */
const anyCode = text(1);
/**
 * An account that signs in through a provider can lack a password, so a request without this field
 * has to stay valid.
 */
const currentPassword = text(1).optional();
const deviceName = text(0, 64).optional();
const recoveryCodes = z.array(z.string());

/**
 * Plain fields instead of a schema, so that they can be spread into other objects.
 */
export const mfaTrustDeviceFields = {
  trustDevice: z.boolean().optional(),
  deviceLabel: deviceName,
  staffConsole: z.boolean().optional(),
};

/**
 * `Method` is inferred as the exact word, such as "totp", and not as string. The union below needs
 * this to tell the requests apart. The shared fields come last, so they would replace a proof
 * field of the same name.
 */
const answerTo = <Method extends string, Proof extends z.ZodRawShape>(method: Method, proof: Proof) =>
  z.object({ challengeId: id, method: z.literal(method), ...proof, ...mfaTrustDeviceFields });

export const mfaVerifyTotpRequestSchema = answerTo("totp", { code: totpCode });
export const mfaVerifyWebauthnRequestSchema = answerTo("webauthn", { credential: passkeyPayload });
export const mfaVerifyRecoveryRequestSchema = answerTo("recovery", { code: anyCode });

/**
 * Picks the schema by `method` and reports only its errors: "totp" with a credential but no code
 * fails because of `code`. A new method has to be added here with a word of its own.
 */
export const mfaVerifyRequestSchema = z.discriminatedUnion("method", [
  mfaVerifyTotpRequestSchema,
  mfaVerifyWebauthnRequestSchema,
  mfaVerifyRecoveryRequestSchema,
]);
export type MfaVerifyRequest = z.infer<typeof mfaVerifyRequestSchema>;

/**
 * `trustedDeviceToken` can be missing even after a successful answer, so check it before storing
 * it.
 */
export const mfaVerifyResponseSchema = authTokensSchema.extend({ trustedDeviceToken: z.string().optional() });

export const trustedDeviceSchema = z.object({
  id,
  label: z.string(),
  createdAt: dateTime,
  lastUsedAt: dateTime,
  expiresAt: dateTime,
  /** Whether this is the device that sent the request. */
  current: z.boolean(),
});
export type TrustedDevice = z.infer<typeof trustedDeviceSchema>;

export const trustedDevicesResponseSchema = z.object({ devices: z.array(trustedDeviceSchema) });

export const mfaTotpSetupResponseSchema = z.object({ secret: z.string(), otpauthUri: z.string() });
export const mfaTotpVerifyRequestSchema = z.object({ code: totpCode });
/**
 * Recovery codes don't have to come with the answer, here or after registering a passkey, so the
 * interface can't count on having new ones to show.
 */
export const mfaTotpVerifyResponseSchema = z.object({
  enabled: z.literal(true),
  recoveryCodes: recoveryCodes.optional(),
});
/**
 * The code is required even with a password. A recovery code is accepted too, so this also works
 * without the authenticator app.
 */
export const mfaTotpDisableRequestSchema = z.object({ currentPassword, code: anyCode });

export const mfaWebauthnRegisterOptionsRequestSchema = z.object({ name: deviceName });
export const mfaWebauthnRegisterRequestSchema = z.object({ name: deviceName, credential: passkeyPayload });
export const mfaWebauthnRegisterResponseSchema = z.object({
  id: z.string(),
  name: z.string(),
  recoveryCodes: recoveryCodes.optional(),
});
/**
 * The same schema object as above: a field added for turning off the authenticator app is then
 * expected for removing a passkey too.
 */
export const mfaWebauthnRemoveRequestSchema = mfaTotpDisableRequestSchema;

/**
 * Passkeys are created and used on a page of the service. With this token, the page can act for the current sign-in.
 */
export const mfaWebauthnCeremonyTokenRequestSchema = z
  .object({
    mode: z.enum(["register", "authenticate"]),
    challengeId: id.optional(),
    loginChallengeId: id.optional(),
  })
  .refine(({ mode, challengeId, loginChallengeId }) => mode === "register" || challengeId || loginChallengeId, {
    path: ["loginChallengeId"],
    error: "challengeId or loginChallengeId is required for authenticate mode",
  })
  .refine(({ mode, challengeId, loginChallengeId }) => mode === "register" || !(challengeId && loginChallengeId), {
    path: ["loginChallengeId"],
    error: "Provide either challengeId or loginChallengeId, not both",
  });

export const mfaWebauthnCeremonyTokenResponseSchema = z.object({
  token: z.string(),
  expiresIn: z.number(),
  bridgeUrl: webAddress,
});

/**
 * A request without a body is read as {}, and the address may be missing, so a sign-in can start
 * before the user has named an account. The default replaces undefined, but not null.
 */
export const webauthnPasswordlessLoginOptionsRequestSchema = z.object({ email: email.optional() }).default({});
export const webauthnPasswordlessLoginOptionsResponseSchema = z.object({
  loginChallengeId: id,
  expiresIn: z.number(),
  webauthnOptions: passkeyPayload,
  bridgeUrl: webAddress,
});
export const webauthnPasswordlessLoginRequestSchema = z.object({ loginChallengeId: id, credential: passkeyPayload });

export const mfaRecoveryRevealRequestSchema = z.object({ currentPassword, code: anyCode.optional() });
export const mfaRecoveryRevealResponseSchema = z.object({ recoveryCodes });

/**
 * Both fields are optional, so the rule that one of them must be filled needs a check of its own.
 * {} fails with the error placed at `code`, while a password or a code alone passes.
 */
export const mfaRecoveryRegenerateRequestSchema = mfaRecoveryRevealRequestSchema.refine(
  (proof) => proof.currentPassword || proof.code,
  { path: ["code"], error: "currentPassword or code is required" },
);
/**
 * New codes arrive in the same form as revealed ones, so a change to that answer applies to both.
 */
export const mfaRecoveryRegenerateResponseSchema = mfaRecoveryRevealResponseSchema;
