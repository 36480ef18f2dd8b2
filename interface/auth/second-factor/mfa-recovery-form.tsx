import { canSubmitRecoveryCode, normalizeRecoveryCodeInput } from "@shared/account/recovery-code";
import { english } from "@shared/i18n/msg";
import { type FormEvent, useRef, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { useFocusOnMount } from "../../base/use-focus-on-mount";
import { Button } from "../../kit/button";
import { FormField } from "../../kit/fields/form-field";
import type { SignInWays } from "../use-sign-in-ways";
import { TrustDeviceRow } from "./trust-device-row";

interface MfaChallengeRecoveryFormProps {
  ways: SignInWays;
  onBack: () => void;
}

/** For users without access to their authenticator and passkeys. */
export function MfaChallengeRecoveryForm({ ways, onBack }: MfaChallengeRecoveryFormProps) {
  const { t } = useTranslation();
  const [code, setCode] = useState("");
  const field = useRef<HTMLInputElement>(null);
  useFocusOnMount(field);

  const submit = (event: FormEvent) => {
    event.preventDefault();
    if (canSubmitRecoveryCode(code)) {
      void ways.mfa.handleMfaRecoveryVerify(normalizeRecoveryCodeInput(code));
    }
  };

  return (
    <form className="mfa__form" onSubmit={submit}>
      <FormField label={t("Recovery code")} htmlFor="mfa-recovery-code" required>
        <input
          ref={field}
          className="ui-input ui-input--lg"
          placeholder={english("ABCD-EFGH")}
          autoComplete="one-time-code"
          required
          value={code}
          onChange={(event) => setCode(event.target.value)}
        />
      </FormField>
      <TrustDeviceRow ways={ways} />
      <Button
        type="submit"
        variant="primary"
        size="lg"
        block
        disabled={!canSubmitRecoveryCode(code)}
        loading={ways.isSubmitting}
        loadingLabel={t("Verifying…")}
      >
        {t("Verify")}
      </Button>
      <Button variant="ghost" block onClick={onBack}>
        {t("Back to verification methods")}
      </Button>
    </form>
  );
}
