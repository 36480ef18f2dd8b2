import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { useEffect, useEffectEvent, useState } from "react";
import { assertAuthBridge } from "../../app/bridge";
import { resolveErrorMessage } from "../../app/error-messages";
import { useTranslation } from "../../app/i18n";
import { useToast } from "../../kit";
import { useAuth } from "../auth-context";

interface Verification {
  error: string | null;
  errorCode: string | null;
  message: string | null;
  isSubmitting: boolean;
}

const IDLE: Verification = { error: null, errorCode: null, message: null, isSubmitting: false };

/** A link that was followed twice has still done its work. */
function resolveVerifyFailure(failure: unknown): Verification {
  const { code } = normalizeAuthIpcError(failure);
  return code === "EMAIL_ALREADY_VERIFIED"
    ? { ...IDLE, message: resolveErrorMessage(failure) }
    : { ...IDLE, error: resolveErrorMessage(failure, "Verification failed"), errorCode: code };
}

/** Verifies the address as the page opens, and again once it is known who is signed in. */
export function useVerifyEmailToken(token: string): Verification {
  const { t } = useTranslation();
  const { toast } = useToast();
  const { isAuthenticated, reloadUserProfile } = useAuth();
  const [verification, setVerification] = useState(IDLE);

  const verify = useEffectEvent(async (isAbandoned: () => boolean) => {
    setVerification({ ...IDLE, isSubmitting: true });
    const outcome = await assertAuthBridge()
      .verifyEmail({ token })
      .then(({ message }) => ({ ...IDLE, message, isNews: true }))
      .catch((failure) => ({ ...resolveVerifyFailure(failure), isNews: false }));
    if (isAbandoned()) {
      return;
    }
    setVerification(outcome);
    if (outcome.isNews) {
      toast.success(t("Email verified"));
    }
    if (isAuthenticated) {
      await reloadUserProfile();
    }
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: whoever is signed in has their profile read again
  useEffect(() => {
    if (!token) {
      return;
    }
    let abandoned = false;
    // The address is verified all the same when only the profile could not be read.
    verify(() => abandoned).catch(() => {});
    return () => {
      abandoned = true;
    };
  }, [token, isAuthenticated]);

  return verification;
}
