import { passkeyApi } from "@shared/api/auth";
import { domain, op } from "@shared/api/operation";
import { id } from "@shared/common/fields";
import { z } from "zod";
import { accounts, openSession } from "../accounts";
import { OWN_ORIGIN } from "../addresses";
import { writePasskeyPage } from "../passkey-page";
import { askForNewPasskey, askForPasskey, checkNewPasskey, checkPasskey, passkeys, passkeysOf } from "../passkeys";
import { refuse } from "../refusal";
import { serve } from "../routes";
import {
  acceptChallenge,
  challenges,
  checkProof,
  findChallenge,
  giveRecoveryCodes,
  openChallenge,
} from "../second-factor";
import type { Service } from "../state";

/** The address of the page that uses the passkey, without the API's path. The client adds that. */
const bridgeUrl = `${OWN_ORIGIN}/desktop/webauthn-bridge`;

const reachChallenge = (service: Service, challengeId: string) =>
  findChallenge(service, challengeId) ?? refuse(400, "WEBAUTHN_LOGIN_CHALLENGE_INVALID");

// Both operations have the same route, so only one of them is handled. Only a new passkey needs a signed-in user.
const { getWebAuthnCeremonyToken: _, ...operations } = passkeyApi.operations;

const routes = serve(domain("auth", operations), {
  getWebAuthnLoginCeremonyToken({ service, user, body }) {
    if (body.mode === "register") {
      const { id: token, expiresIn } = openChallenge(service, user?.id ?? refuse(401, "UNAUTHORIZED"));
      return { token, expiresIn, bridgeUrl };
    }
    const token = body.challengeId ?? body.loginChallengeId ?? "";
    const row = reachChallenge(service, token);
    return { token, expiresIn: (Date.parse(row.record.expiresAt) - Date.now()) / 1000, bridgeUrl };
  },

  async registerWebAuthnPasskey({ service, user, body: { name = "Passkey", credential } }) {
    const { challengeId, made } = await checkNewPasskey(credential);
    const { account, end } = acceptChallenge(service, challengeId);
    if (account.id !== user.id) {
      return refuse(400, "MFA_CHALLENGE_INVALID");
    }
    end();
    const passkey = passkeys.insert(service, { owner: user.id, team: null }, { name, ...made });
    const isFirst = user.recoveryCodes.length === 0;
    return { ...passkey, ...(isFirst && { recoveryCodes: giveRecoveryCodes(service, user.id) }) };
  },

  deletePasskey({ service, user, path, body }) {
    checkProof(service, user, body, "any-code");
    const row = passkeys.find(service, path.credentialId);
    if (row?.owner !== user.id) {
      return refuse(404, "WEBAUTHN_CREDENTIAL_NOT_FOUND");
    }
    passkeys.remove(service, row);
    if (!user.totpSecret && passkeysOf(service, user.id).length === 0) {
      accounts.changeById(service, user.id, { recoveryCodes: [] });
    }
    return { message: "Passkey removed" };
  },

  getWebAuthnPasswordlessLoginOptions({ service }) {
    const { id: loginChallengeId, expiresIn } = openChallenge(service);
    return { loginChallengeId, expiresIn, webauthnOptions: askForPasskey(service, loginChallengeId), bridgeUrl };
  },

  async completeWebAuthnPasswordlessLogin({ service, body: { loginChallengeId, credential } }) {
    const row = reachChallenge(service, loginChallengeId);
    const userId = await checkPasskey(service, loginChallengeId, credential);
    challenges.remove(service, row);
    return { status: "authenticated" as const, ...openSession(service, userId) };
  },
});

const pageApi = domain("pages", {
  passkeyPage: op("GET /desktop/webauthn-bridge", {
    query: z.object({ token: id, mode: z.enum(["register", "authenticate"]) }),
    anonymous: true,
  }),
});

const pages = serve(pageApi, {
  passkeyPage({ service, query: { token, mode } }) {
    const { owner } = reachChallenge(service, token);
    const account = accounts.find(service, owner)?.record;
    return mode === "register" && account
      ? writePasskeyPage(mode, askForNewPasskey(service, token, account))
      : writePasskeyPage("authenticate", askForPasskey(service, token, account?.id));
  },
});

export const passkeyRoutes = [...routes, ...pages];
