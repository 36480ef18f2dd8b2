/*
 * Handles the second step of signing in, and the settings for authenticator codes and recovery
 * codes. Setup takes two calls: setupTotp stores a pending secret, and verifyTotp makes it the
 * active one after a code for it was accepted. The handlers read no result from the checks, so
 * they rely on a failed check throwing before any later change is made.
 */
import type { MfaVerifyRequest } from "@shared/account/mfa";
import { secondFactorApi } from "@shared/api/auth";
import { generateSecret, generateURI } from "otplib";
import { type Account, accounts, issueToken, openSession } from "../accounts";
import { checkPasskey } from "../passkeys";
import { refuse } from "../refusal";
import { serve } from "../routes";
import {
  acceptChallenge,
  checkProof,
  checkTotpCode,
  giveRecoveryCodes,
  mfaStateOf,
  spendRecoveryCode,
} from "../second-factor";
import type { Service } from "../state";

/**
 * This is 30 days, or 2,592,000 seconds.
 */
const TRUST_SECONDS = 30 * 86_400;

/**
 * Finishing normally means that the answer was right. A passkey must also belong to this account:
 * a valid one of another account yields a different id and is refused.
 */
async function checkAnswer(service: Service, account: Account, answer: MfaVerifyRequest): Promise<void> {
  if (answer.method === "totp") {
    checkTotpCode(service, account, account.totpSecret, answer.code);
  } else if (answer.method === "recovery") {
    spendRecoveryCode(service, account, answer.code);
  } else if ((await checkPasskey(service, answer.challengeId, answer.credential)) !== account.id) {
    refuse(401, "WEBAUTHN_ASSERTION_FAILED");
  }
}

const codeWithoutPassword = ({ passwordHash }: Account) => (passwordHash === null ? "any-code" : "no-code");

export const secondFactorRoutes = serve(secondFactorApi, {
  async verifyMfa({ service, body }) {
    const { account, end } = acceptChallenge(service, body.challengeId);
    await checkAnswer(service, account, body);
    // This is reached only after the answer has passed, because a wrong one leaves through an
    // exception above.
    end();
    const tokens = openSession(service, account.id);
    if (!body.trustDevice) {
      return tokens;
    }
    const trustedDeviceToken = issueToken(service, account.id, { kind: "trusted-device", seconds: TRUST_SECONDS });
    return { ...tokens, trustedDeviceToken };
  },

  setupTotp({ service, user }) {
    if (user.totpSecret) {
      return refuse(409, "MFA_ALREADY_ENABLED");
    }
    const secret = generateSecret();
    // The secret isn't active yet, so someone who abandons the setup isn't asked for codes they
    // can't produce. Calling this again replaces the pending secret.
    accounts.changeById(service, user.id, { newTotpSecret: secret });
    return { secret, otpauthUri: generateURI({ issuer: "Tarnivex", label: user.email, secret }) };
  },

  verifyTotp({ service, user, body }) {
    checkTotpCode(service, user, user.newTotpSecret, body.code);
    accounts.changeById(service, user.id, { totpSecret: user.newTotpSecret, newTotpSecret: null });
    // Existing recovery codes stay valid and aren't sent again. In that case the spread of false
    // adds no field to the response.
    const isFirst = user.recoveryCodes.length === 0;
    return { enabled: true as const, ...(isFirst && { recoveryCodes: giveRecoveryCodes(service, user.id) }) };
  },

  disableTotp({ service, user, body }) {
    if (!user.totpSecret) {
      return refuse(400, "MFA_NOT_CONFIGURED");
    }
    checkProof(service, user, body, "authenticator");
    const account = accounts.changeById(service, user.id, { totpSecret: null });
    // The check uses the account returned by the change, since the user object may still hold the
    // old secret. Recovery codes are cleared only if no second factor is left.
    if (!mfaStateOf(service, account).enabled) {
      accounts.changeById(service, user.id, { recoveryCodes: [] });
    }
    return undefined;
  },

  regenerateRecoveryCodes({ service, user, body }) {
    if (!mfaStateOf(service, user).enabled) {
      return refuse(400, "MFA_NOT_CONFIGURED");
    }
    checkProof(service, user, body, codeWithoutPassword(user));
    return { recoveryCodes: giveRecoveryCodes(service, user.id) };
  },

  revealRecoveryCodes({ service, user, body }) {
    // An active authenticator decides which proof is needed. Only without one does it depend on
    // whether the account has a password.
    checkProof(service, user, body, user.totpSecret ? "authenticator" : codeWithoutPassword(user));
    // The account is read again after the proof, because checking may have spent a recovery code
    // that the user object still lists.
    const { recoveryCodes } = accounts.find(service, user.id)?.record ?? user;
    return { recoveryCodes };
  },
});
