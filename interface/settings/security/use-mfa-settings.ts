import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { msg } from "@shared/i18n/msg";
import { useState } from "react";
import { resolveErrorMessage } from "../../base/error-messages";
import { useTranslation } from "../../base/i18n";
import { useDialogSubject } from "../../kit/dialog/use-dialog-subject";
import { createSubmitLock } from "../../kit/fields/submit-lock";
import { useToast } from "../../kit/toasts/toast-provider";
import { useWrite } from "../../kit/use-write";
import { addPasskey, enableTotp, type Proof, STEP_UP_USES, type StepUp, sendStepUp } from "./step-up";

interface TotpSetup {
  secret: string;
  otpauthUri: string;
}

export interface ShownCodes {
  codes: readonly string[];
  /** True if the user has to confirm that they have saved the codes. */
  areNew: boolean;
}

type Outcome = Partial<ShownCodes> & { message?: string };

export type MfaSettings = ReturnType<typeof useMfaSettings>;

/** The actions for the second factor. Only one can run at a time. Closing its dialog doesn't cancel it. */
export function useMfaSettings(reloadAuthMethods: () => Promise<void>) {
  const { t } = useTranslation();
  const { toast } = useToast();
  const [isBusy, setBusy] = useState(false);
  const [lock] = useState(createSubmitLock);
  const totpSetup = useDialogSubject<TotpSetup>();
  const stepUp = useDialogSubject<StepUp>();
  const recoveryCodes = useDialogSubject<ShownCodes>();
  const { run: write } = useWrite();
  const verification = useWrite(totpSetup.dialog.open);

  async function run(
    operation: () => Promise<Outcome | undefined>,
    failed: string | ((failure: unknown) => string),
    send = write,
  ): Promise<void> {
    if (!lock.tryAcquire()) {
      return;
    }
    setBusy(true);
    await send(operation, { failed, onDone: (outcome) => outcome && finish(outcome) });
    lock.release();
    setBusy(false);
  }

  function finish({ codes, areNew = true, message }: Outcome) {
    if (codes?.length === 0 && areNew) {
      // The answer with the new codes was lost.
      stepUp.show({ use: "reveal" });
    } else if (codes) {
      recoveryCodes.show({ codes, areNew });
    }
    if (message) {
      toast.success(message);
    }
    void reloadAuthMethods();
  }

  return {
    isBusy,
    totpSetup,
    stepUp,
    recoveryCodes,

    openTotpSetup: () =>
      run(async () => {
        totpSetup.show(await window.auth.setupTotp());
        return undefined;
      }, "Could not complete that action."),

    /** The error of the last code, for the dialog of the setup. */
    totpError: verification.error,
    verifyTotp: (code: string, onVerified: () => void) =>
      run(
        async () => {
          const { recoveryCodes: codes } = await enableTotp(code);
          onVerified();
          totpSetup.dialog.onClose();
          return { codes, message: t("Authenticator app enabled") };
        },
        msg("Could not verify authenticator code."),
        verification.run,
      ),

    registerPasskey: (name: string) =>
      run(
        async () => {
          const { recoveryCodes: codes } = await addPasskey(name);
          return { codes, message: t("Passkey added") };
        },
        // A cancelled prompt has no error code, and its message is about signing in.
        (failure) =>
          normalizeAuthIpcError(failure).code === "INTERNAL_ERROR"
            ? t("Could not add passkey.")
            : resolveErrorMessage(failure, "Could not add passkey."),
      ),

    submitStepUp(subject: StepUp, proof: Proof) {
      const { doneMessage, failureMessage } = STEP_UP_USES[subject.use];
      return run(async () => {
        const codes = await sendStepUp(subject, proof);
        stepUp.dialog.onClose();
        return { codes, areNew: subject.use !== "reveal", message: doneMessage };
      }, failureMessage);
    },
  };
}
