import { mfaPasskeySchema } from "@shared/account/mfa";
import { passkeyPayload } from "@shared/account/sign-in";
import {
  type AuthenticationResponseJSON,
  type RegistrationResponseJSON,
  verifyAuthenticationResponse,
  verifyRegistrationResponse,
} from "@simplewebauthn/server";
import { z } from "zod";
import type { Account } from "./accounts";
import { Records } from "./records";
import { refuse } from "./refusal";
import type { Service } from "./state";

export const passkeys = new Records("passkeys", mfaPasskeySchema.extend({ publicKey: z.string(), counter: z.int() }), {
  missing: "WEBAUTHN_CREDENTIAL_NOT_FOUND",
});

export const passkeysOf = (service: Service, userId: string) =>
  passkeys
    .all(service)
    .filter(({ owner }) => owner === userId)
    .map(({ record }) => record);

/** Browsers only allow passkeys for a name, not for an IP address, so the service has to be opened as "localhost". */
const SITE = "localhost";

const base64Url = (text: string) => Buffer.from(text).toString("base64url");

/** The authenticator signs the id of the challenge, so nothing else has to be stored. */
const question = (challengeId: string) => ({ challenge: base64Url(challengeId), timeout: 120_000 });

const namesOf = (service: Service, userId: string) =>
  passkeysOf(service, userId).map(({ id }) => ({ id, type: "public-key" }));

/** Without a user, any passkey of this site is accepted. It then tells who the user is. */
export const askForPasskey = (service: Service, challengeId: string, userId?: string) => ({
  ...question(challengeId),
  rpId: SITE,
  allowCredentials: userId ? namesOf(service, userId) : [],
  userVerification: "preferred",
});

export const askForNewPasskey = (service: Service, challengeId: string, { id, email, displayName }: Account) => ({
  ...question(challengeId),
  rp: { id: SITE, name: "Tarnivex" },
  user: { id: base64Url(id), name: email, displayName: displayName ?? email },
  pubKeyCredParams: [-7, -257].map((alg) => ({ type: "public-key", alg })),
  excludeCredentials: namesOf(service, id),
  authenticatorSelection: { residentKey: "required", userVerification: "preferred" },
});

const text = z.string();
const credential = {
  id: text,
  rawId: text,
  type: z.literal("public-key"),
  clientExtensionResults: passkeyPayload,
};
const newCredentialSchema: z.ZodType<RegistrationResponseJSON> = z.object({
  ...credential,
  response: z.object({ clientDataJSON: text, attestationObject: text }),
});
const usedCredentialSchema: z.ZodType<AuthenticationResponseJSON> = z.object({
  ...credential,
  response: z.object({ clientDataJSON: text, authenticatorData: text, signature: text, userHandle: text.optional() }),
});
const clientDataSchema = z.object({ challenge: text, origin: text });

const readClientData = ({ response }: { response: { clientDataJSON: string } }) =>
  clientDataSchema.parse(JSON.parse(Buffer.from(response.clientDataJSON, "base64url").toString()));

/** What the answer has to contain. Only the host of the page is fixed, because the service can be on any port. */
function expect(response: { response: { clientDataJSON: string } }, challengeId: string) {
  const { origin } = readClientData(response);
  return {
    expectedChallenge: base64Url(challengeId),
    expectedOrigin: new URL(origin).hostname === SITE ? origin : `http://${SITE}`,
    expectedRPID: SITE,
    requireUserVerification: false,
  };
}

/** Checks a new passkey. Returns what to store of it, and the id of its challenge. */
export async function checkNewPasskey(credential: unknown) {
  const response = newCredentialSchema.safeParse(credential).data ?? refuse(400, "WEBAUTHN_REGISTRATION_FAILED");
  const challengeId = Buffer.from(readClientData(response).challenge, "base64url").toString();
  const checked = await verifyRegistrationResponse({ response, ...expect(response, challengeId) }).catch(() => null);
  if (!checked?.verified) {
    return refuse(400, "WEBAUTHN_REGISTRATION_FAILED");
  }
  const { id, publicKey, counter } = checked.registrationInfo.credential;
  return { challengeId, made: { id, publicKey: Buffer.from(publicKey).toString("base64url"), counter } };
}

/** Checks the answer of a passkey and returns the id of its owner. */
export async function checkPasskey(service: Service, challengeId: string, credential: unknown): Promise<string> {
  const response = usedCredentialSchema.safeParse(credential).data ?? refuse(401, "WEBAUTHN_ASSERTION_FAILED");
  const row = passkeys.find(service, response.id) ?? refuse(401, "WEBAUTHN_CREDENTIAL_NOT_FOUND");
  const { id, publicKey, counter } = row.record;
  const used = await verifyAuthenticationResponse({
    response,
    ...expect(response, challengeId),
    credential: { id, publicKey: new Uint8Array(Buffer.from(publicKey, "base64url")), counter },
  }).catch(() => null);
  if (!used?.verified) {
    return refuse(401, "WEBAUTHN_ASSERTION_FAILED");
  }
  passkeys.changeById(service, id, {
    counter: used.authenticationInfo.newCounter,
    lastUsedAt: new Date().toISOString(),
  });
  return row.owner;
}
