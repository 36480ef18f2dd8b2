/*
 * Decides whether a sign-in needs a second factor and checks the codes that can serve as one. An
 * account without a second factor gets a session at once; otherwise a challenge is stored with the
 * account as its owner, and acceptChallenge later leads from the challenge's id back to that
 * account. The checks return nothing when they pass and throw a Refusal when they don't. Passing
 * changes the account: the accepted TOTP code is remembered, and a spent recovery code is removed.
 */
import { randomInt } from "node:crypto";
import type { MfaState } from "@shared/account/mfa";
import { formatRecoveryCode, normalizeRecoveryCodeInput } from "@shared/account/recovery-code";
import type { AuthLoginResponse, MfaMethod } from "@shared/account/sign-in";
import { dateTime, id } from "@shared/common/fields";
import { verifySync } from "otplib";
import { z } from "zod";
import { type Account, accounts, findToken, isPassword, openSession } from "./accounts";
import { askForPasskey, passkeysOf } from "./passkeys";
import { Records } from "./records";
import { refuse } from "./refusal";
import type { Service } from "./state";

const CHALLENGE_SECONDS = 300;
const RECOVERY_CODE_COUNT = 10;

/** Challenges that have to be answered with a code or a passkey. */
export const challenges = new Records("challenges", z.object({ id, expiresAt: dateTime }), {
  missing: "MFA_CHALLENGE_INVALID",
});

/** Creates a challenge for a user. Without one, whoever answers with a passkey is signed in. */
export function openChallenge(service: Service, owner = ""): { id: string; expiresIn: number } {
  // Stored as the text of toISOString, which is always in UTC and of the same form, so comparing
  // two such texts also compares the times.
  const expiresAt = new Date(Date.now() + CHALLENGE_SECONDS * 1000).toISOString();
  return { id: challenges.insert(service, { owner, team: null }, { expiresAt }).id, expiresIn: CHALLENGE_SECONDS };
}

/**
 * Recovery codes alone don't count as a second factor. An account with ten codes but no TOTP
 * secret and no passkey has `enabled` false, so answerSignIn gives it a session without a
 * challenge.
 */
export function mfaStateOf(service: Service, { id: userId, totpSecret, recoveryCodes }: Account): MfaState {
  const own = passkeysOf(service, userId);
  const totpEnabled = totpSecret !== null;
  return {
    enabled: totpEnabled || own.length > 0,
    totpEnabled,
    passkeys: own,
    recoveryCodesRemaining: recoveryCodes.length,
  };
}

/** Answers a sign-in whose password or provider was accepted. If there is a second factor, it is requested next. */
export function answerSignIn(service: Service, account: Account, trustedDeviceToken?: string): AuthLoginResponse {
  const { enabled, totpEnabled, passkeys, recoveryCodesRemaining } = mfaStateOf(service, account);
  const device = trustedDeviceToken && findToken(service, "trusted-device", trustedDeviceToken);
  // A device token only replaces the second factor if it belongs to the account that is signing in
  // and hasn't expired. Without the owner check, one user's device would skip the challenge of
  // another.
  if (!enabled || (device && device.owner === account.id && device.record.expiresAt > new Date().toISOString())) {
    return { status: "authenticated", ...openSession(service, account.id) };
  }
  // The challenge has to exist before the passkey options, because askForPasskey takes its id.
  const { id: challengeId, expiresIn } = openChallenge(service, account.id);
  const methods: MfaMethod[] = [];
  if (totpEnabled) {
    methods.push("totp");
  }
  if (passkeys.length > 0) {
    methods.push("webauthn");
  }
  // At this point there is a TOTP secret or a passkey, so "recovery" is never the only method in
  // the list.
  if (recoveryCodesRemaining > 0) {
    methods.push("recovery");
  }
  const webauthnOptions = passkeys.length > 0 ? askForPasskey(service, challengeId, account.id) : null;
  return { status: "mfa_required", challengeId, expiresIn, methods, webauthnOptions };
}

/** Returns a challenge, unless it has expired. */
export function findChallenge(service: Service, challengeId: string) {
  // An expired challenge is treated like an unknown one, but its row stays in the records.
  const row = challenges.find(service, challengeId);
  return row && row.record.expiresAt > new Date().toISOString() ? row : undefined;
}

/** Returns the user who signs in with this challenge, and a function that ends it. */
export function acceptChallenge(service: Service, challengeId: string) {
  // The account is taken from the stored owner, so the client only has to send the id of the
  // challenge. Unknown and expired challenges get the same refusal.
  const row = findChallenge(service, challengeId);
  const account = row && accounts.find(service, row.owner)?.record;
  if (!account) {
    return refuse(400, "MFA_CHALLENGE_INVALID");
  }
  // Nothing is removed until the caller runs `end`. It can check a code first, and a wrong one
  // then leaves the challenge open for another try.
  return { account, end: () => challenges.remove(service, row) };
}

/**
 * The pattern comes first, so verifySync only receives six digits. The tolerance is in seconds: a
 * code still counts up to 30 seconds outside its own period.
 */
const isTotpCode = (secret: string, code: string) =>
  /^\d{6}$/.test(code) && verifySync({ secret, token: code, epochTolerance: 30 }).valid;

/**
 * The secret is a parameter of its own, so one that isn't stored in the account yet can be checked
 * too. The code is remembered only after the other checks have passed, so a refused code changes
 * nothing.
 */
export function checkTotpCode(service: Service, account: Account, secret: string | null, code: string): void {
  if (secret === null) {
    refuse(400, "MFA_NOT_CONFIGURED");
  }
  if (!isTotpCode(secret, code)) {
    refuse(401, "MFA_CODE_INVALID");
  }
  if (code === account.usedTotpCode) {
    refuse(401, "MFA_CODE_REUSED");
  }
  accounts.changeById(service, account.id, { usedTotpCode: code });
}

/** Checks a recovery code and removes it, because each can only be used once. */
export function spendRecoveryCode(service: Service, { id: userId, recoveryCodes }: Account, code: string): void {
  if (recoveryCodes.length === 0) {
    refuse(400, "RECOVERY_CODES_EXHAUSTED");
  }
  // giveRecoveryCodes stores codes in the form that formatRecoveryCode returns. The input has to
  // be brought into the same form, because `includes` compares the exact text.
  const given = formatRecoveryCode(normalizeRecoveryCodeInput(code));
  if (!recoveryCodes.includes(given)) {
    refuse(401, "MFA_CODE_INVALID");
  }
  // The new list is built from the account that was passed in, so that account must be current. An
  // outdated one would bring back codes that were spent in the meantime.
  accounts.changeById(service, userId, { recoveryCodes: recoveryCodes.filter((one) => one !== given) });
}

/** Checks who the user is before an important change: by the password, if there is one, and a code, if needed. */
export function checkProof(
  service: Service,
  account: Account,
  { currentPassword, code }: { currentPassword?: string | undefined; code?: string | undefined },
  demanded: "authenticator" | "any-code" | "no-code",
): void {
  const hasPassword = account.passwordHash !== null;
  // Missing proof is answered with 403, before anything is checked, and wrong proof with 401. For
  // example, a correct password without a code still gets REAUTH_REQUIRED if "any-code" is
  // demanded.
  if ((hasPassword && currentPassword === undefined) || (demanded !== "no-code" && code === undefined)) {
    refuse(403, "REAUTH_REQUIRED");
  }
  // The password is checked before the code, so a wrong password doesn't use up a recovery code.
  if (currentPassword !== undefined && !isPassword(account, currentPassword)) {
    refuse(401, "INVALID_CURRENT_PASSWORD");
  }
  // A given code is checked even if none is demanded. Six digits such as "123456" are taken for a
  // TOTP code and other text for a recovery code, but "authenticator" doesn't accept recovery
  // codes at all.
  if (code !== undefined && (demanded === "authenticator" || /^\d{6}$/.test(code))) {
    checkTotpCode(service, account, account.totpSecret, code);
  } else if (code !== undefined) {
    spendRecoveryCode(service, account, code);
  }
}

/**
 * I, O, 0 and 1 are left out, because they are easily mistaken for one another. That leaves 32
 * characters.
 */
const LETTERS = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";

export function giveRecoveryCodes(service: Service, userId: string): string[] {
  const letter = () => LETTERS[randomInt(LETTERS.length)];
  const recoveryCodes = Array.from({ length: RECOVERY_CODE_COUNT }, () =>
    formatRecoveryCode(Array.from({ length: 8 }, letter).join("")),
  );
  // This replaces the whole list, so codes left over from an earlier one stop working.
  accounts.changeById(service, userId, { recoveryCodes });
  return recoveryCodes;
}
