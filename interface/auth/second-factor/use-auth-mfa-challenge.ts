import type { MfaChallenge } from "@shared/account/sign-in";
import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { msg } from "@shared/i18n/msg";
import type { AuthLoginResult } from "@shared/ipc/session";
import { useState } from "react";
import { assertAuthBridge } from "../../app/bridge";
import { resolveErrorMessage } from "../../base/error-messages";
import { getRateLimitBackoffUntilMs, noteRateLimitedFromError } from "../../base/rate-limit";
import { useAuth } from "../auth-context";

interface MfaForm {
  /** Runs a sign-in step of the form, unless one is already running. */
  attempt: (steps: () => Promise<void>, showFailure: (failure: unknown) => void) => Promise<void>;
  setError: (message: string | null) => void;
  setCooldownUntilMs: (untilMs: number) => void;
  finishAuthenticatedLogin: () => Promise<void>;
}

/** The second factor, which follows the password for accounts that have one. */
export function useAuthMfaChallenge(form: MfaForm) {
  const auth = useAuth();
  const [mfaChallenge, setMfaChallenge] = useState<MfaChallenge | null>(null);
  const [accountEmail, setAccountEmail] = useState<string>();
  const [trustDevice, setTrustDevice] = useState(true);
  const [webAuthnWaiting, setWebAuthnWaiting] = useState(false);
  const [wasLeft, setWasLeft] = useState(false);

  function leave() {
    setWasLeft(true);
    setMfaChallenge(null);
    setTrustDevice(true);
  }

  function showFailure(failure: unknown, fallback: string) {
    noteRateLimitedFromError(failure);
    const { code } = normalizeAuthIpcError(failure);
    if (code === "RATE_LIMITED") {
      form.setCooldownUntilMs(getRateLimitBackoffUntilMs());
      return;
    }
    if (code === "MFA_CHALLENGE_INVALID") {
      leave();
    }
    form.setError(resolveErrorMessage(failure, fallback));
  }

  async function verify(request: (challenge: MfaChallenge) => Promise<AuthLoginResult>, fallback: string) {
    if (!mfaChallenge) {
      return;
    }
    const steps = async () => {
      const result = await auth.signInWith(() => request(mfaChallenge));
      if (result.status === "authenticated") {
        setMfaChallenge(null);
        await form.finishAuthenticatedLogin();
      }
    };
    await form.attempt(steps, (failure) => showFailure(failure, fallback));
  }

  const trust = { ...(trustDevice && { trustDevice }), ...(accountEmail && { accountEmail }) };
  const verifyCode = (method: "totp" | "recovery", code: string) =>
    verify(
      async ({ challengeId }) => assertAuthBridge().verifyMfa({ challengeId, method, code, ...trust }),
      msg("Verification failed"),
    );

  return {
    mfaChallenge,
    /**
     * `email` is the address that the password belongs to. Without it, the device is remembered for whoever signs in.
     */
    openChallenge(challenge: MfaChallenge, email?: string) {
      setMfaChallenge(challenge);
      setAccountEmail(email);
    },
    trustDevice,
    setTrustDevice,
    webAuthnWaiting,
    /** True after the user went back from here to the password form. */
    wasLeft,
    handleMfaTotpVerify: (code: string) => verifyCode("totp", code),
    handleMfaRecoveryVerify: (code: string) => verifyCode("recovery", code),
    handleMfaWebAuthnVerify: () =>
      verify(async ({ challengeId, webauthnOptions }) => {
        setWebAuthnWaiting(true);
        try {
          return await assertAuthBridge().verifyMfaWithWebAuthn(challengeId, webauthnOptions, trust);
        } finally {
          setWebAuthnWaiting(false);
        }
      }, msg("Passkey verification failed")),
    clearError: () => form.setError(null),
    handleMfaBack() {
      leave();
      form.setError(null);
    },
  };
}
